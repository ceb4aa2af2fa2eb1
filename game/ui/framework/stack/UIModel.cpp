/*
 * Lists a model under its Id while it lives, so the controller must outlive it.
 */
#include "game/ui/framework/stack/UIModel.h"

UIModel::UIModel(const ScreenInfo& info, UIController& ui) : _ui(ui), _info(info) { _ui._models[info.Id] = this; }

UIModel::~UIModel() { _ui._models.erase(_info.Id); }
