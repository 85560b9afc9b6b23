/// <summary>The surroundings, seen from above.</summary>
public partial class UI_Window_Minimap : UI_Window;
