/// <summary>Everything that sounds.</summary>
public partial class TamselAudioManager : CoreAudioManager
{
    [SetInstance] public static TamselAudioManager? instance;

    public override bool HasInitRoutine() => true;

    /// <summary>Stops every sound at once.</summary>
    public void KillAllInstances() { }
}
