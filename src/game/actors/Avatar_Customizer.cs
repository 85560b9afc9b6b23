/// <summary>A creature on a stage, where its look is chosen.</summary>
public class Avatar_Customizer : AvatarBase;
