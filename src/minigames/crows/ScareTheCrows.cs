/// <summary>Crows land in a field and peck. The player taps them before they have eaten everything.</summary>
public partial class ScareTheCrows : QuickGamesBase
{
    private const int Feathers = 5;
    private const float FeatherSeconds = 2;

    /// <summary>How many crows come, with those that are there at the beginning.</summary>
    public int totalCrows = 20;

    /// <summary>A tap scares all pecking crows within this distance.</summary>
    public float swatRange = 85;

    /// <summary>The templates of a crow and a plant. Copies are placed beside them.</summary>
    [Authored] private SceneObject _crow, _crop;
    [Authored] private Sprite _crowImage_Up, _crowImage_Down, _crowImage_Fly;

    /// <summary>How many crows are there at the beginning, with both ends.</summary>
    public int minStartCrows = 2, maxStartCrows = 3;
    public float minCrowSpawnTime = 0.5f, maxCrowSpawnTime = 1;

    /// <summary>How often a crow pecks before a plant is eaten: from the first number up to one less than the second.</summary>
    public int minPecks = 2, maxPecks = 4;
    public float peckTimeDown = 0.25f, peckTimeUp = 0.5f;

    /// <summary>In units per second. Crows flee twice as fast.</summary>
    public float crowSpeed = 10;
    public float flapTime = 0.2f;

    /// <summary>Where a crow stands, seen from its plant. On the left side this is mirrored.</summary>
    public Vector2 crowCropOffset = new(36, 53);
    public float cropShrinkTime = 0.25f;
    public List<Transform> spawnLocations = [];
    public List<Transform> cropLocations = [];

    /// <summary>A feather. Some fly from every crow that is scared.</summary>
    [Authored] private SceneObject _particles;
    [Authored] private TamselAudioInfo? _scareSound, _eatenSound;

    /// <summary>The name of the score.</summary>
    public LocalizedText cropsText;

    /// <summary>Plants that aren't eaten, and those of them that no crow has chosen.</summary>
    public readonly List<Transform> allCrops = [], pickableCrops = [];
    public readonly List<Crow> allCrows = [];

    private float _crowSpawnTime;
    private int _totalCrows, _scaredCrows;

    protected override void MStart()
    {
        _crowSpawnTime = Rng.Range(minCrowSpawnTime, maxCrowSpawnTime);
        foreach (var place in cropLocations)
        {
            var crop = _crop.Copy(_crop.Parent, active: true).Transform;
            crop.LocalPosition = place.LocalPosition;
            allCrops.Add(crop);
        }
        _crop.SetActive(false);
        _crow.SetActive(false);
        pickableCrops.AddRange(allCrops);
        for (int i = Rng.Range(minStartCrows, maxStartCrows + 1); i > 0; i--)
        {
            var crow = MakeCrow();
            crow.StandOnCrop();
        }
        base.MStart();
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return base.ShowIntro();
    }

    private void ShowScore()
    {
        _quickGamesHUD!.SetScore(cropsText.ToString(), $"{allCrops.Count}");
        _quickGamesHUD.SetRest(LocalizationDefDefines.CROWS_TOCOME, totalCrows - _totalCrows);
    }

    private Crow MakeCrow()
    {
        _totalCrows++;
        var crow = _crow.Copy(_crow.Parent, active: true).Add<Crow>();
        crow.SetUp(this, GetNewCrop());
        allCrows.Add(crow);
        ShowScore();
        return crow;
    }

    /// <summary>Chooses a plant for a crow. No other crow then comes to it.</summary>
    public Transform GetNewCrop()
    {
        var crop = pickableCrops[Rng.Range(0, pickableCrops.Count)];
        pickableCrops.Remove(crop);
        return crop;
    }

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        UpdateCrows();
        if (QuickGamesState != EQuickGamesState.PLAYING)
            return;
        if (WasTapped)
            Swat(PointerOn((Rect)_crow.Parent!.Transform));
        if (_totalCrows < totalCrows || allCrows.Exists(static crow => crow.state != Crow.EState.FLEEING))
            return;
        QuickGamesResults = EQuickGamesResults.WIN;
        QuickGameResults();
    }

    public void UpdateCrows()
    {
        for (int i = allCrows.Count - 1; i >= 0; i--)
            allCrows[i].CrowUpdate();
        if (QuickGamesState != EQuickGamesState.PLAYING || _totalCrows >= totalCrows)
            return;
        // All plants that are left have their crow. More crows would find nothing.
        if (pickableCrops.Count == 0)
        {
            _totalCrows = totalCrows;
            ShowScore();
            return;
        }
        _crowSpawnTime -= GameSteps.Seconds;
        if (_crowSpawnTime > 0)
            return;
        _crowSpawnTime = Rng.Range(minCrowSpawnTime, maxCrowSpawnTime);
        MakeCrow().ComeFrom(spawnLocations[Rng.Range(0, spawnLocations.Count)].LocalPosition);
    }

    private void Swat(Vector2 pointer)
    {
        foreach (var crow in allCrows)
        {
            var place = crow.Transform.LocalPosition;
            if (!crow.IsPecking || Vector2.Distance(new(place.X, place.Y), pointer) > swatRange)
                continue;
            pickableCrops.Add(crow.currentCrop);
            crow.Flee();
            _scaredCrows++;
            _scareSound?.Play(SceneObject);
            for (int i = 0; i < Feathers; i++)
                LetFeatherFly(place);
        }
    }

    /// <summary>A feather shoots up, and then sinks and fades.</summary>
    private void LetFeatherFly(Vector3 from)
    {
        var feather = _particles.Copy(_particles.Parent, active: true);
        float side = Rng.Range(-170f, 170f), height = Rng.Range(60f, 170f), angle = Rng.Range(0f, 360f), spin = Rng.Range(-240f, 240f);
        feather.Get<Picture>()!.TweenAlpha(0, FeatherSeconds / 2).After(FeatherSeconds / 2);
        Tweens.Run(0, 1, FeatherSeconds, share =>
        {
            float way = 1 - MathF.Pow(1 - share, 4);
            feather.Transform.LocalPosition = from + new Vector3(side * way, height * way - 200 * share * share, 0);
            feather.Transform.LocalAngles = new Vector3(0, 0, angle + spin * way);
        }, feather).Eased(Ease.Linear).OnComplete(feather.Destroy);
    }

    private void CropEaten(Transform crop)
    {
        allCrops.Remove(crop);
        crop.TweenScale(0, cropShrinkTime);
        _eatenSound?.Play(SceneObject);
        ShowScore();
        if (allCrops.Count > 0)
            return;
        QuickGamesResults = EQuickGamesResults.LOSE;
        QuickGameResults();
    }

    protected override IEnumerator ShowResults()
    {
        // Whoever closes the game early keeps no more plants than they have scared crows away from.
        Keep(Math.Min(_scaredCrows, allCrops.Count), hasRare: false);
        float saved = (float)allCrops.Count / cropLocations.Count;
        QuickGameRewardTier = saved > 0.9f ? EQuickGameRewardTier.GOLD : saved > 0.6f ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
        yield return ShowEnd();
        yield return base.ShowResults();
    }

    protected override void MoveOn() => UpdateCrows();
}
