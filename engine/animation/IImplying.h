#pragma once

// A component that implies another one beside it, which templates may leave out. Clips can key that one all the
// same.
class IImplying {
public:
    virtual void AddImplied() = 0;

protected:
    ~IImplying() = default;
};
