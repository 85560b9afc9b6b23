/// <summary>Not built yet: will show the sketches that the player has collected.</summary>
public class UI_Window_Inspirations : UI_Window;
