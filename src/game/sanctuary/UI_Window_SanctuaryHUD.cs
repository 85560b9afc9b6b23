/// <summary>What can be done at home.</summary>
public partial class UI_Window_SanctuaryHUD : UI_Window;
