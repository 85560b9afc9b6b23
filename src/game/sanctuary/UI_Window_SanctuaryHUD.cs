/// <summary>Not built yet: will have the buttons for decorating the player's home.</summary>
public class UI_Window_SanctuaryHUD : UI_Window;
