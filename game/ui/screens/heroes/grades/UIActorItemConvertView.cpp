/*
 * Binds the two item cells, the slider and the button to the Showing. A change of count rewrites
 * the text and switches the button.
 */
#include "game/ui/screens/heroes/grades/UIActorItemConvertView.h"

#include "engine/base/Text.h"

void UIActorItemConvertView::Initialize(UIActorItemConvertModel::Showing& it) {
    ActorItemSlotCell->Setup(Thing(it.ActorItem), "1");
    ActorConvertItemSlotCell->Setup(Thing(it.ActorConvertItem), GetCommaText(it.ConvertCount));
    ConvertSlider->Setup(it.Count, it.Life);
    it.Count.Current.Subscribe(
        [this, &it](int32_t count) {
            TextSliderCount->Set(Format("{0}/{1}", count, it.Count.Max()));
            // The same test that On makes before it sends.
            ButtonConvert->Off = it.Count.IsNothing();
        },
        it.Life);
}
