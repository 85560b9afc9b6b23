/// <summary>Marks tabs in a row in content that tells them from other tabs. Adds nothing to its base.</summary>
public class UI_InlineTab : UI_ToggleButtonGraphic;

/// <summary>Marks tabs at the side of a window.</summary>
public class UI_SideTab : UI_ToggleButtonGraphic;
