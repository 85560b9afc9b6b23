// The pieces on offer, and the server's answers about them.
public partial class RunesGameBoard
{
    private const float WiggleDegrees = 10, SecondsBetweenWiggles = 0.4f, DespawnAt = 1.25f, DespawnSeconds = 0.5f, DelayOfGameOver = 1.33f;

    private Sequence? _gameOver;

    /// <summary>A placement is on its way to the server, or still scores. The next one has to wait.</summary>
    public bool IsPlacing { get; private set; }

    /// <summary>Brings the first pieces.</summary>
    public void SpawnFromStart(List<RuneGroupType> inTypes, List<List<RuneType>> inGroups)
    {
        for (int i = 0; i < Math.Min(spawns.Count, inTypes.Count); i++)
        {
            spawns[i].Clear();
            spawns[i].SpawnInRunePiece(CreateRunePiece(inTypes[i], inGroups[i]));
        }
    }

    /// <summary>The server has allowed a placement or refused it.</summary>
    public void RuneGroupPlacedResponse(RunesPlaceTileMessage inReply)
    {
        if (GetRuneGroupFromIndex(inReply.PlaceGroupIndex).OrNull() is not { } piece)
        {
            GiveUpPlacement();
            return;
        }
        IsPlacing = true;
        ClearHighlights();
        FindSpawn(piece)?.RunePiece = null;
        piece.DropOnGrid(runeGrid, inReply);
    }

    /// <summary>The server hasn't answered. The player gets the piece back.</summary>
    public void GiveUpPlacement()
    {
        IsPlacing = false;
        ReturnRunePiecesToSpawnPoints(null);
    }

    public void RuneGroupSpawnResponse(RunesSpawnRuneGroupMessage inMessage)
    {
        if (inMessage.GroupIndex == RuneRules.BombSlot)
            OnPowerUpMeterFull();
        else
            ReplaceDroppedPiece(inMessage.GroupIndex, inMessage);
    }

    public void ReplaceDroppedPiece(int inIndex, RunesSpawnRuneGroupMessage inMessage)
    {
        if (spawns.ElementAtOrDefault(inIndex) is { } spawn)
        {
            spawn.Clear();
            spawn.SpawnInRunePiece(CreateRunePiece(inMessage.GroupType, inMessage.Group));
        }
        game.PassGameOverGate();
    }

    public RuneGroup CreateRunePiece(RuneGroupType inType, List<RuneType> inRunes)
    {
        var piece = CreatePiece(inType, inRunes);
        if (inRunes.FindLast(static rune => rune.IsCyclone()) is var cyclone and not RuneType.None)
        {
            RunesAudio.PlayCycloneSpawned();
            game.ui.SetQueuedCycloneVisible(cyclone, false);
        }
        else
            RunesAudio.PlayRuneGroupSpawned();
        return piece;
    }

    public RuneGroup CreatePowerUpRunePiece(RuneType inType) => CreatePiece(RuneGroupType.Single, [inType]);

    private RuneGroup CreatePiece(RuneGroupType type, List<RuneType> runes)
    {
        var piece = runeGroupPrefab.SceneObject.Copy(SceneObject, active: true).Get<RuneGroup>()!;
        piece.CreateGroup(type, this);
        piece.SetRuneTypes(runes, false);
        return piece;
    }

    private RuneSpawnPoint? FindSpawn(RuneGroup piece) => AllSpawns.FirstOrDefault(spawn => spawn.RunePiece == piece);

    /// <returns>The place of a piece on offer; -1 for a bomb, -2 for a piece that isn't on offer.</returns>
    public int GetSpawnIndexFromRuneGroup(RuneGroup inPiece)
    {
        int index = spawns.FindIndex(spawn => spawn.RunePiece == inPiece);
        return index >= 0 ? index : inPiece.IsBombPowerUp ? RuneRules.BombSlot : RuneRules.Refused;
    }

    public RuneGroup? GetRuneGroupFromIndex(int inIndex) =>
        inIndex == RuneRules.BombSlot ? powerUpSpawn.RunePiece : spawns.ElementAtOrDefault(inIndex)?.RunePiece;

    /// <param name="inPiece">The piece that the player has let go; null if the server has refused a placement.</param>
    public void ReturnRunePiecesToSpawnPoints(RuneGroup? inPiece)
    {
        if (TutorialOn)
        {
            tutorialSpawn.ResetRunePiece();
            if (TutorialStep == TutorialSteps.PowerupTile)
                powerUpSpawn.ResetRunePiece();
        }
        else
        {
            foreach (var spawn in AllSpawns)
            {
                // A piece that the server is asked about stays where it is.
                if (spawn.RunePiece.OrNull() is { CanInteract: true } || !IsPlacing)
                    spawn.ResetRunePiece();
            }
        }
        if (!IsPlacing)
            ClearHighlights();
        if (inPiece.Exists() && inPiece.IsBombPowerUp)
            this.DoAfterWait(powerUpSpawn.resetTime, ActivatePowerUpFx);
        RunesAudio.PlayRuneGroupReturnToSpawn();
    }

    /// <summary>Nothing fits any more: the pieces shake themselves and leave, and the results come.</summary>
    public void DoGameOverSequence()
    {
        _gameOver = Tweens.Sequence(this);
        for (int i = 0; i < spawns.Count; i++)
        {
            if (spawns[i].RunePiece.OrNull() is not { } piece)
                continue;
            piece.CanInteract = false;
            Wiggle(_gameOver, piece.Transform, SecondsBetweenWiggles * i);
            _gameOver.Insert(DespawnAt,
                piece.Transform.TweenPosition(spawns[i].spawnRestPosition.Position + Vector3.UnitX, DespawnSeconds).Eased(Ease.InBack));
        }
        _gameOver.CallAt(DespawnAt, RunesAudio.PlayRuneGroupDespawned).Call(game.OnGameOver).After(DelayOfGameOver);
    }

    private static void Wiggle(Sequence sequence, Transform piece, float at)
    {
        const float half = 1f / 32, whole = 1f / 16;
        var start = piece.LocalAngles;
        sequence.CallAt(at, RunesAudio.PlayRuneGroupWiggle);
        Turn(0, half, WiggleDegrees);
        for (int i = 0; i < 5; i++)
            Turn(half + i * whole, whole, i % 2 == 0 ? -WiggleDegrees : WiggleDegrees);
        Turn(11 * half, half, 0);

        void Turn(float after, float seconds, float degrees) => sequence.Insert(at + after,
            piece.TweenLocalRotation(start + new Vector3(0, degrees, 0), seconds).Eased(Ease.OutSine));
    }
}
