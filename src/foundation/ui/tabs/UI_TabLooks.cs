/// <summary>Tabs in a row. They look like their base class; the name only tells them from other tabs.</summary>
[NotYetUsed("The tabs of the game are a UI_ToggleButtonGraphic.")]
public class UI_InlineTab : UI_ToggleButtonGraphic;

/// <summary>Tabs at the side of a window. They look like their base class, too.</summary>
[NotYetUsed("The tabs of the game are a UI_ToggleButtonGraphic.")]
public class UI_SideTab : UI_ToggleButtonGraphic;
