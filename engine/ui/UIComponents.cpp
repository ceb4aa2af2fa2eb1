/*
 * Registers the UI components under the names by which templates ask for them, then adds the tween
 * nodes of the UI. It has to run before a template that uses them is read, as TestCanvas does in
 * its constructor.
 */
#include "engine/ui/UIComponents.h"

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Draggable.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "engine/ui/UITweenNodes.h"

void AddUIComponents() {
    // The string is the key in a template's JSON and may differ from the class: ColumnLayout is
    // "Column", UIImage is "Image". Changing one breaks templates that use it.
    static constexpr ComponentKind kinds[] = {
        KindOf<Button>("Button"),       KindOf<Canvas>("Canvas"),         KindOf<Carousel>("Carousel"),
        KindOf<ColumnLayout>("Column"), KindOf<DropDown>("DropDown"),     KindOf<GridLayout>("Grid"),
        KindOf<Group>("Group"),         KindOf<HoldButton>("HoldButton"), KindOf<Mask>("Mask"),
        KindOf<RowLayout>("Row"),       KindOf<ScrollList>("ScrollList"), KindOf<ScrollView>("ScrollView"),
        KindOf<Slider>("Slider"),       KindOf<TextInput>("TextInput"),   KindOf<Toggle>("Toggle"),
        KindOf<UIImage>("Image"),       KindOf<UIRect>("Rect"),           KindOf<UIText>("Text"),
        KindOf<Draggable>("Draggable"), KindOf<DropTarget>("DropTarget"),
    };
    AddComponentKinds(kinds);
    AddUITweenNodes();
}
