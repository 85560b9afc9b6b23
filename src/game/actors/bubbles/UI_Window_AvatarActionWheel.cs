/// <summary>What the creature can express.</summary>
public partial class UI_Window_AvatarActionWheel : UI_Window;
