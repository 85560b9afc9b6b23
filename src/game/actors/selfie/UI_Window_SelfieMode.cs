/// <summary>Takes pictures of the creature.</summary>
public class UI_Window_SelfieMode : UI_Window;
