// The meter, the bomb and the cyclones.
public partial class RunesGameBoard
{
    /// <summary>
    /// A rune's flight to the cyclone has two legs of LiftSeconds each, up and then across. The
    /// next rune starts SecondsBetweenLifts later, so the flights overlap.
    /// </summary>
    private const float LiftHeight = 0.1f, LiftSeconds = 0.33f, SecondsBetweenLifts = 0.1f;

    /// <summary>From 0 to 100. A full meter brings a bomb.</summary>
    [Runtime] public int powerUpMeter;

    /// <summary>How much of the meter fills in a second, from 0 to 1.</summary>
    public float powerUpMeterAnimSpeed = 0.25f;
    /// <summary>
    /// Replaces powerUpMeterAnimSpeed in the tutorial. At 1 an empty meter fills in about a second,
    /// at 0.25 in about four.
    /// </summary>
    public float powerUpMeterTutorialAnimSpeed = 1;

    /// <summary>Shows the meter: the time in its state is how full the meter is.</summary>
    public Animator? powerUpMeterAnimator;
    public SceneObject? fxPrefabTileExplosion;
    public SceneObject? fxPrefabTileExplosionFlame;
    public SceneObject? fxPrefabTileExplosionFlora;
    public SceneObject? fxPrefabTileExplosionMiasma;
    public SceneObject? fxPrefabCycloneFlame;
    public SceneObject? fxPrefabCycloneFlora;
    public SceneObject? fxPrefabCycloneMiasma;

    /// <summary>Shines as long as there is a bomb to take.</summary>
    public ParticleEffect? fxPowerupReady;
    public ParticleEffect? fxPowerupPickedUp;

    /// <summary>Cyclones that the player has earned in this game.</summary>
    public readonly Queue<RuneType> queuedCycloneTiles = new();

    /// <summary>Copies of the runes that fly to a cyclone.</summary>
    private readonly List<HexTile> _tempCycloneTiles = [];

    /// <summary>
    /// The fill that the animator shows now, from 0 to 1. It trails powerUpMeter while the meter
    /// rises.
    /// </summary>
    private float _shownMeter;

    /// <summary>
    /// True as long as the filling loop sounds, so that UpdatePowerUpMeter, which runs every frame,
    /// starts and stops it just once.
    /// </summary>
    public bool IsPowerupMeterAnimating { get; private set; }

    /// <param name="inForce">Shows the new value at once.</param>
    public void UpdatePowerUpMeter(bool inForce)
    {
        if (!powerUpMeterAnimator.Exists())
            return;
        // The extra 0.01 makes this a float division and keeps a full meter just below 1: 100 /
        // 100.01 is about 0.9999, so the animator's state doesn't reach its end.
        float target = powerUpMeter / (RuneRules.FullMeter + 0.01f);
        float speed = TutorialOn ? powerUpMeterTutorialAnimSpeed : powerUpMeterAnimSpeed;
        float stepped = Maths.MoveTowards(_shownMeter, target, speed * Clock.DeltaTime);
        bool hasArrived = Maths.Near(stepped, target);
        if (IsPowerupMeterAnimating && (hasArrived || inForce))
        {
            IsPowerupMeterAnimating = false;
            RunesAudio.StopPowerupMeterFillingLoop();
        }
        else if (!IsPowerupMeterAnimating && !inForce && _shownMeter <= target && !hasArrived)
        {
            IsPowerupMeterAnimating = true;
            RunesAudio.PlayPowerupMeterFillingLoop();
        }
        // Only a rise is animated. A falling meter jumps to its target, and so does a forced one.
        float shown = _shownMeter > target || inForce ? target : stepped;
        if (shown == _shownMeter && !inForce)
            return;
        _shownMeter = shown;
        powerUpMeterAnimator.Play(powerUpMeterAnimator.CurrentState().Name, 0, shown);
    }

    public void OnPowerUpMeterFull()
    {
        // The bomb has to lie in its spawn before the effect starts, because ActivatePowerUpFx
        // does nothing without a piece there.
        powerUpSpawn.Clear();
        powerUpSpawn.SpawnInRunePiece(CreatePowerUpRunePiece(RuneType.PowerUp_Bomb), 0);
        ActivatePowerUpFx();
        RunesAudio.PlayBombAvailable();
    }

    public void ActivatePowerUpFx()
    {
        // ReturnRunePiecesToSpawnPoints calls this after a wait. By then the bomb may be gone or
        // back in the player's hand, and neither may shine.
        if (fxPowerupReady.Exists() && powerUpSpawn.RunePiece.Exists() && _holdingPiece.OrNull() is not { IsBombPowerUp: true })
            fxPowerupReady.Play();
    }

    public void DeactivatePowerUpFx(bool inPickedUp)
    {
        fxPowerupReady.OrNull()?.Stop(withBelow: true, clear: true);
        if (inPickedUp)
            fxPowerupPickedUp.OrNull()?.Restart();
    }

    /// <summary>A cyclone empties the region around it, and its rune counts for all of them.</summary>
    public void OnCycloneRunePlaced(HexTile inTile)
    {
        // Has to come first: the switch below knows only plain elements. A Cyclone_Flora becomes
        // Flora here and gets the Flora effect.
        inTile.SetTileType(inTile.runeType.ToElement());
        SpawnFx(inTile.runeType switch
        {
            RuneType.Flame => fxPrefabCycloneFlame,
            RuneType.Flora => fxPrefabCycloneFlora,
            _ => fxPrefabCycloneMiasma,
        }, inTile.Transform.Position);
        // Starts at 1 for the cyclone's own rune. Three collected runes with scores of 1, 1 and 2
        // make it 5.
        int score = 1;
        float at = 0;
        var sequence = Tweens.Sequence(inTile);
        foreach (var tile in FindConnectedTiles(inTile, false))
        {
            score += tile.Score;
            // The copy is made before the tile is emptied and does the flying. The board itself is
            // already in its final state while the animation runs.
            var copy = tile.SceneObject.Copy(tile.SceneObject.Parent, active: true);
            copy.Get<HexTile>()!.Score = tile.Score;
            _tempCycloneTiles.Add(copy.Get<HexTile>()!);
            tile.SetTileType(RuneType.None);
            var above = tile.Transform.Position + new Vector3(0, LiftHeight, 0);
            sequence.Insert(at, copy.Transform.TweenPosition(above, LiftSeconds).Eased(Ease.OutBack))
                .CallAt(at, RunesAudio.PlayCycloneLiftedUpTile)
                .Insert(at + LiftSeconds, copy.Transform.TweenPosition(inTile.Transform.Position, LiftSeconds).Eased(Ease.OutCubic))
                .CallAt(at + 2 * LiftSeconds, RunesAudio.PlayCycloneCollectedTile);
            // With three runes the last one starts at 0.2 s and arrives at 0.86 s.
            at += SecondsBetweenLifts;
        }
        // The next piece waits, because its score depends on the runes that are still flying.
        _waitForTilesCount++;
        // Takes back the count raised above. Until then FinishPlacement keeps waiting and
        // IsPlacing stays true.
        sequence.Call(() => OnCycloneRuneCollected(inTile, score));
        RunesAudio.PlayCyclonePlaced();
    }

    public void OnCycloneRuneCollected(HexTile inTile, int inScore)
    {
        inTile.Score = inScore;
        foreach (var copy in _tempCycloneTiles)
            copy.SceneObject.Destroy();
        _tempCycloneTiles.Clear();
        _waitForTilesCount--;
        RunesAudio.PlayCycloneFinished();
    }

    public void OnPowerUpBombPlaced(HexTile inTile)
    {
        ClearBombArea();
        // The list is complete before the first tile explodes, so emptied cells can't change a
        // search that is still running.
        foreach (var coord in runeGrid.FindExploding(inTile.pos).ToList())
            ExplodeTile(runeGrid.GetTile(coord)!);
        // The bomb's own cell is judged by its score. If it doesn't explode, the rune that the
        // bomb covered comes back.
        if (RuneRules.IsExploding(inTile.Score))
            ExplodeTile(inTile);
        else
            inTile.RestorePreviousRuneType();
        RunesAudio.PlayBombPlaced();
    }

    public void ExplodeTile(HexTile inTile)
    {
        // Chosen before the tile is emptied; afterwards each type would be None and get the
        // general effect.
        var effect = inTile.runeType switch
        {
            RuneType.Flame or RuneType.PowerUp_Bomb => fxPrefabTileExplosionFlame,
            RuneType.Flora => fxPrefabTileExplosionFlora,
            RuneType.Miasma => fxPrefabTileExplosionMiasma,
            _ => fxPrefabTileExplosion,
        };
        inTile.SetTileType(RuneType.None);
        SpawnFx(effect, inTile.Transform.Position);
    }
}
