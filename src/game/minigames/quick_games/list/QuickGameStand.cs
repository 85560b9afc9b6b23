/// <summary>Something in the world where players play one small game, such as a piano. The server gives a prize for a win there.</summary>
public class QuickGameStand : NPCInteract
{
    /// <summary>The definition that names the game's template.</summary>
    [Authored, ChartDef("BundleID")] private string _game = "";

    public override void PlayAudioAndFX()
    {
        base.PlayAudioAndFX();
        QuickGamesBase.Start(_game, SceneObject, pays: true);
    }
}
