/// <summary>Many worms crawl about. One of them turns pale again and again. The player has one try to tap it.</summary>
public partial class Worms : QuickGamesBase
{
    private const float SecondsForGold = 5, SecondsForSilver = 10;

    [Authored] private Transform _cursorObject;

    /// <summary>The parent of all places where a worm can begin.</summary>
    [Authored] private SceneObject _targetLocations;

    /// <summary>The templates of the worm to find and of the others. Copies are placed beside them.</summary>
    [Authored] private SceneObject _target, _nonTarget;

    /// <summary>Half the size of the area in which worms crawl.</summary>
    public float targetMoveDistnceMaxX = 625, targetMoveDistnceMaxY = 500;
    public float cursorMoveDistnceMaxX = 525, cursorMoveDistnceMaxY = 400;
    public float targetMoveSpeedMin = 30, targetMoveSpeedMax = 200, nonTargetMoveSpeedMin = 60, nonTargetMoveSpeedMax = 400;
    public int nonTargetCount = 60;

    /// <summary>How far from a worm a tap still counts.</summary>
    public float cursorRange = 20;
    public float resultsFadeTime = 0.5f;
    [Authored] private TamselAudioInfo? _rightSound, _wrongSound;

    public readonly List<WormMover> allWorms = [];
    private float _seconds;

    protected override void MStart()
    {
        PlaceTargets();
        base.MStart();
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return base.ShowIntro();
    }

    public void PlaceTargets()
    {
        var places = _targetLocations.Children.Select(static place => place.Transform.LocalPosition).ToList();
        nonTargetCount = Math.Min(nonTargetCount, places.Count - 1);
        for (int i = 0; i <= nonTargetCount; i++)
        {
            bool isTarget = i == nonTargetCount;
            int next = Rng.Range(0, places.Count);
            var template = isTarget ? _target : _nonTarget;
            var worm = template.Copy(template.Parent, active: true).Add<WormMover>();
            worm.Init(this, places[next], isTarget,
                isTarget ? Rng.Range(targetMoveSpeedMin, targetMoveSpeedMax) : Rng.Range(nonTargetMoveSpeedMin, nonTargetMoveSpeedMax));
            allWorms.Add(worm);
            places.RemoveAt(next);
        }
        _target.SetActive(false);
        _nonTarget.SetActive(false);
    }

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        _seconds += GameSteps.Seconds;
        var reach = new Vector2(cursorMoveDistnceMaxX, cursorMoveDistnceMaxY);
        var pointer = Vector2.Clamp(PointerOn((Rect)_cursorObject.SceneObject.Parent!.Transform), -reach, reach);
        _cursorObject.LocalPosition = new Vector3(pointer, 0);
        foreach (var worm in allWorms)
            worm.WormUpdate();
        if (WasTapped)
            Tap(pointer);
    }

    /// <summary>Decides the game if there is a worm. The one to find wins, even if others lie over it.</summary>
    private void Tap(Vector2 pointer)
    {
        var touched = allWorms.FindLast(worm => worm.IsTarget && worm.Touches(pointer, cursorRange)).OrNull()
            ?? allWorms.FindLast(worm => worm.Touches(pointer, cursorRange));
        if (!touched.Exists())
            return;
        allWorms.Remove(touched);
        (touched.IsTarget ? _rightSound : _wrongSound)?.Play(SceneObject);
        QuickGamesResults = touched.IsTarget ? EQuickGamesResults.WIN : EQuickGamesResults.LOSE;
        QuickGameResults();
    }

    protected override IEnumerator ShowResults()
    {
        _cursorObject.SceneObject.SetActive(false);
        // The others are half gone at once, so that only the tapped worm catches the eye.
        for (float left = resultsFadeTime; left >= 0; left -= Clock.DeltaTime)
        {
            foreach (var worm in allWorms)
                worm.Fade(Maths.Clamp01(left));
            yield return null;
        }
        foreach (var worm in allWorms)
            worm.SceneObject.SetActive(false);
        QuickGameRewardTier = _seconds <= SecondsForGold ? EQuickGameRewardTier.GOLD
            : _seconds <= SecondsForSilver ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
