/// <summary>The base of places where players find things. Several players can use one at the same time.</summary>
public class LockingInteractable : Interactable;

/// <summary>A place where players find ingredients. The maps mark it.</summary>
public class HarvestPoint : LockingInteractable
{
    /// <summary>How long the player sees what was found, in seconds.</summary>
    private const float SecondsBeforeGame = 1.2f;

    /// <summary>The definition of a small game that sometimes begins when the player has found something here. Empty for none.</summary>
    [Authored, ChartDef("BundleID", Needs = typeof(QuickGameDefComponent))] protected string _quickGame = "";

    public override void GiveToPlayer(string inDefId, int inAmount)
    {
        base.GiveToPlayer(inDefId, inAmount);
        // This place may be gone before the game is over, unlike its parent.
        if (_quickGame.Length > 0 && SceneObject.Parent.OrNull() is { } area)
            Tweens.Call(SecondsBeforeGame, () => Offer(area), area);
    }

    private void Offer(SceneObject area)
    {
        // Players who already do something else are left alone.
        if (TamselInputManager.instance.OrNull() is { IsGameplayActionCategoryEnabled: true })
            QuickGamesBase.StartByChance(_quickGame, area);
    }
}
