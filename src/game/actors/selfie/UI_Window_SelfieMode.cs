/// <summary>Not built yet: will take pictures of the player's creature.</summary>
public class UI_Window_SelfieMode : UI_Window;
