/// <summary>A creature on the stage of a window, where the player changes its look.</summary>
public class Avatar_Customizer : AvatarBase;
