/*
 * Keeps a small counted mark that a target shares with the Refs to it. Whichever lets go last
 * frees the mark, so a Ref can tell that its target is gone without touching the target's memory.
 */
#include "engine/scene/Ref.h"

#include <stdexcept>

#include "engine/scene/SceneObject.h"
#include "engine/scene/TemplateReader.h"

Referable::Mark Referable::_gone{1, false};  // counts itself, so it is never freed

void Referable::Forget() {
    // A second call, as from the destructor after Destroy, finds _gone here, whose own count keeps
    // it from being deleted.
    Mark* mark = std::exchange(_mark, &_gone);
    if (!mark) return;
    mark->Alive = false;
    if (mark->Refs == 0) delete mark;
}

RefBase::RefBase(Referable* target) {
    if (!target) return;
    if (!target->_mark) target->_mark = new Referable::Mark{0, true};
    _mark = target->_mark;
    _mark->Refs++;
}

void RefBase::ThrowEmpty(const char* use) { throw std::logic_error(std::string("an empty Ref is used: ") + use); }

void RefBase::Drop() {
    // While the target lives, its mark stays even at count 0, since the target still points to it.
    if (_mark && --_mark->Refs == 0 && !_mark->Alive) delete _mark;
    _mark = nullptr;
}

void RefField::Read(void* field, const Json& from, FieldReader& reader) const {
    if (from.IsObject() || from.IsList())
        reader.Fault("'" + from.Write() + "' is no name of an object");
    else if (auto* tree = static_cast<TemplateReader*>(reader.Context))
        tree->AddReference(field, *this, from.Text());
    else
        reader.Fault("only a template can refer to objects");
}

void RefField::Write(const void* field, Json& to) const {
    const SceneObject* object = ObjectOf(field);
    to = Json(Json::Kind::Text, object ? object->Path() : "");
}
