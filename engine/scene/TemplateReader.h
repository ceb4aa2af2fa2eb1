#pragma once

#include <set>

#include "engine/scene/Template.h"

// Builds the tree of one template file.
class TemplateReader {
public:
    TemplateReader(const std::string& address, const Template::Loader& load);

    std::unique_ptr<SceneObject> Read(const Json& file);
    const std::vector<std::string>& Faults() const { return _reader.Faults(); }

    // Called by reference fields: they are joined up when the whole tree stands.
    void AddReference(void* field, const RefField& type, const std::string& name);

private:
    struct Reference {
        void* Field;
        const RefField* Type;
        std::string Name, Place;
        SceneObject* From;
    };

    SceneObject* Make(const Json& json, SceneObject* parent);
    void ReadInto(SceneObject& object, const Json& json);
    void ReadComponent(SceneObject& object, const Json& member);
    void ReadChanges(SceneObject& object, const Json& changes);
    void JoinReferences();
    void JoinByName(SceneObject& object);
    SceneObject* FindFrom(SceneObject& from, const std::string& name) const;

    FieldReader _reader;
    const Template::Loader& _load;
    SceneObject* _object = nullptr;  // being read
    std::vector<Reference> _references;
    std::set<const Component*> _described;  // by this file, and not by one that it uses
};
