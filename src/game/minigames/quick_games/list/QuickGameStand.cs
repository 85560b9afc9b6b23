/// <summary>Something in the world where players play one small game, such as a piano. The server gives a prize for a win there.</summary>
public class QuickGameStand : NPCInteract
{
    /// <summary>The definition that names the game's template.</summary>
    [Authored, ChartDef("BundleID")] private string _game = "";

    /// <summary>The world event that hears the result, such as a bridge. -1 for none.</summary>
    [Authored] private int _worldEventId = -1;

    public override void PlayAudioAndFX()
    {
        base.PlayAudioAndFX();
        QuickGamesBase.Start(_game, SceneObject, pays: true, game => game.worldEventId = _worldEventId);
    }
}
