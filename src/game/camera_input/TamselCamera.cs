/// <summary>The camera of the open world: it circles the player's creature.</summary>
public partial class TamselCamera
{
    /// <summary>The player turns it with the mouse.</summary>
    public static bool MouseOrbitingActive => false;

    /// <summary>It looks through the creature's eyes and has arrived there.</summary>
    public static bool FirstPersonModeOrForcedAndDoneTransitioning => false;

    /// <summary>At its next step it jumps behind the creature.</summary>
    public static void ForceSnapRecenter() { }
}
