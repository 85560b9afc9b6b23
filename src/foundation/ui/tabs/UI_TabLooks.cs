/// <summary>The look of tabs in a row.</summary>
public class UI_InlineTab : UI_ToggleButtonGraphic;

/// <summary>The look of tabs at the side of a window.</summary>
public class UI_SideTab : UI_ToggleButtonGraphic;
