/// <summary>Where players shape their creature.</summary>
public partial class UI_Window_CreatureCustomization : UI_Window;
