/// <summary>Takes pictures of the creature.</summary>
public partial class UI_Window_SelfieMode : UI_Window;
