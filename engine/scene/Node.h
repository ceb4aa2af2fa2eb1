#pragma once

#include "engine/base/fields/Fields.h"

// What the nodes of all trees in templates have. A family of nodes derives from Node<itself> and tells its classes
// with `static NameTable<Family>& Kinds()`; the template names one with "is". Each copy has a tree of its own.
template <class Family>
struct Node {
    virtual ~Node() = default;

    std::string Comment;  // for whoever reads the template
    std::vector<std::unique_ptr<Family>> Childs;
    FIELDS(Comment, Childs)

    const MadeByName<Family>* Kind = nullptr;
};
