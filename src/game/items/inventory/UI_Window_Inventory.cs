/// <summary>What the player owns.</summary>
public partial class UI_Window_Inventory : UI_Window;
