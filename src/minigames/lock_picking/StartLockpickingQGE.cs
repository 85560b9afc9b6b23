/// <summary>Lets the player pick the lock of a chest with his own picks.</summary>
public sealed class StartLockpickingQGE : StartGameQGE
{
    private const string GameController = "lp_GameController";

    public GraphValue<QGEChestSettings> chestSettings = new();

    /// <summary>The object that tells the server of each broken pick.</summary>
    public GraphValue<NetworkedObjectInfo> usePickNetworkObject = new();
    public GraphValue<bool> autoDestroyGameController = true;

    /// <summary>Gives the player some picks for this lock. Their own stay as they are.</summary>
    public bool lendsPicks;

    protected override void InitializeQuickGame(QuickGamesBase game)
    {
        base.InitializeQuickGame(game);
        // Without lent picks, a win isn't reported: the server still needs the game when the chest opens, and counts the chest instead.
        game.isForFun = lendsPicks;
        if (game is not LockPickingController lockPicking)
            return;
        lockPicking.autoDestroyOnGameOver = autoDestroyGameController.Value;
        (lockPicking.initializeFromSettings, lockPicking.lendsPicks) = (true, lendsPicks);
        lockPicking.settings = chestSettings.Value.OrNull() ?? lockPicking.settings;
        lockPicking.usePickNetworkObject = usePickNetworkObject.Value;
        Variables.Set(GameController, lockPicking.Transform);
    }
}
