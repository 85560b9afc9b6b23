// The server's answers, and when the board can show them.
public partial class RunesGame
{
    /// <summary>Answers that the board can't show yet, by their commands. A newer one replaces the one before it.</summary>
    private readonly Dictionary<string, CasualGameCommand> _queuedGameCommands = [];

    /// <summary>Prizes of the next levels that are shown after the effect of the last level.</summary>
    private readonly List<MinigamePrizeSelected> _queuedPrizeSelectedMessages = [];

    /// <summary>A prize of the next level can be shown at once.</summary>
    public bool CanShowNewPrizeSelectedIcon { get; private set; } = true;

    /// <summary>The last piece has scored, and its place waits for a new one.</summary>
    public bool WaitingForSpawnTileMessage { get; private set; }

    /// <summary>All pieces are in their places, so the game can end.</summary>
    public bool CanHandleGameOverMessage { get; private set; }

    private void ResetGates()
    {
        _queuedGameCommands.Clear();
        _queuedPrizeSelectedMessages.Clear();
        (CanShowNewPrizeSelectedIcon, WaitingForSpawnTileMessage, CanHandleGameOverMessage) = (true, false, false);
    }

    /// <summary>True for answers that belong to a game before this one.</summary>
    private bool AreAnswersOld => gameBoard.TutorialOn || _awaited == RunesCommands.StartGame;

    [CasualGameCommand(RunesCommands.StartGame)]
    private void HandleCommandGameStart(RunesGameStartMessage message)
    {
        _awaited = "";
        if (!gameBoard.TutorialOn)
            gameBoard.SpawnFromStart(message.runeGroupTypes, message.runeGroups);
    }

    [CasualGameCommand(RunesCommands.PlaceTile)]
    private void HandleGameCommandPlaceTile(RunesPlaceTileMessage message)
    {
        if (AreAnswersOld)
            return;
        _awaited = "";
        gameBoard.RuneGroupPlacedResponse(message);
    }

    [CasualGameCommand(RunesCommands.SpawnTile)]
    private void handleGameCommandSpawnTile(RunesSpawnRuneGroupMessage message)
    {
        if (AreAnswersOld)
            return;
        if (message.GroupIndex == RuneRules.BombSlot)
            gameBoard.RuneGroupSpawnResponse(message);
        else if (WaitingForSpawnTileMessage)
        {
            WaitingForSpawnTileMessage = false;
            gameBoard.RuneGroupSpawnResponse(message);
        }
        else
            _queuedGameCommands[RunesCommands.SpawnTile] = message;
    }

    [CasualGameCommand(RunesCommands.GameOver)]
    private void HandleCommandGameOver(RunesGameOverMessage message)
    {
        if (AreAnswersOld)
            return;
        if (CanHandleGameOverMessage)
            gameBoard.DoGameOverSequence();
        else
            _queuedGameCommands[RunesCommands.GameOver] = message;
    }

    /// <summary>The last piece has scored: brings the new one, or waits for it.</summary>
    public void PassSpawnGate()
    {
        if (_queuedGameCommands.Remove(RunesCommands.SpawnTile, out var message))
            gameBoard.RuneGroupSpawnResponse((RunesSpawnRuneGroupMessage)message);
        else
            WaitingForSpawnTileMessage = true;
    }

    /// <summary>All pieces are in their places: ends the game if it is over.</summary>
    public void PassGameOverGate()
    {
        if (_queuedGameCommands.Remove(RunesCommands.GameOver))
            gameBoard.DoGameOverSequence();
        else
            CanHandleGameOverMessage = true;
    }

    private void OnMinigamePrizeGiven(MinigamePrizeGiven prize)
    {
        int count = prize.ItemCount;
        // There are no more prizes for points today.
        if (count == 0)
            return;
        if (_runeTypeRewards.Find(reward => reward.RewardId == prize.ItemDefId) is { } known)
            known.Count += count;
        else
            _runeTypeRewards.Add(new RunesReward(prize.ItemDefId, count));
    }

    private void OnMinigamePrizeSelected(MinigamePrizeSelected prize)
    {
        _barsBringPrizes = true;
        if (CanShowNewPrizeSelectedIcon)
            HandlePrizeSelectedMessage(prize);
        else
            _queuedPrizeSelectedMessages.Add(prize);
    }

    private void HandlePrizeSelectedMessage(MinigamePrizeSelected prize) =>
        ui.SetRunePrizeIcon(IndexToRuneType(prize.PrizeIndex1), prize.ItemDefId, prize.ItemCount);

    [NotYetUsed("The game only needs the other way, IndexToRuneType.")]
    public static int RuneTypeToIndex(RuneType inType) => inType is RuneType.Flame or RuneType.Flora ? inType - RuneType.Flame : 2;

    public static RuneType IndexToRuneType(int inIndex) => inIndex is 0 or 1 ? RuneType.Flame + inIndex : RuneType.Miasma;

    /// <summary>
    /// An element has filled a level and brings its prize. Several can do so at once, so the next prizes of the others wait for their own levels.
    /// </summary>
    public void OnRuneLevelUp(RuneType inElement, int inLevel)
    {
        ui.ShowPrizeRewarded(inElement);
        int next = _queuedPrizeSelectedMessages.FindIndex(prize => IndexToRuneType(prize.PrizeIndex1) == inElement);
        if (next < 0)
        {
            CanShowNewPrizeSelectedIcon = true;
            return;
        }
        HandlePrizeSelectedMessage(_queuedPrizeSelectedMessages[next]);
        _queuedPrizeSelectedMessages.RemoveAt(next);
    }

    /// <summary>Shows the prizes of levels that only the server has counted.</summary>
    private void ShowQueuedPrizes()
    {
        foreach (var prize in _queuedPrizeSelectedMessages)
        {
            ui.ShowPrizeRewarded(IndexToRuneType(prize.PrizeIndex1));
            HandlePrizeSelectedMessage(prize);
        }
        _queuedPrizeSelectedMessages.Clear();
    }
}
