/// <summary>What can be done at home.</summary>
public class UI_Window_SanctuaryHUD : UI_Window;
