#pragma once

// Makes the steps that move rectangles and widgets known to tween graphs.
void AddUITweenNodes();
