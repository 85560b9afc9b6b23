/// <summary>The ground of a race. It moves so that the player's racer stays in view, and tells who is ahead.</summary>
public class RaceTrack : BehaviourBase
{
    /// <summary>How fast the view follows: the share of the way in a second.</summary>
    private const float Follow = 6;

    private const int CountFrom = 3;
    private const float SecondsPerCount = 0.7f;

    [Authored] private RaceController _race;
    [Authored] private RacerController _player;
    [Authored] private List<RacerController> _enemies = [];

    /// <summary>A strip of ground that looks the same after each <see cref="_repeat"/>.</summary>
    [Authored] private Transform _ground;
    [Authored] private float _repeat = 250;

    /// <summary>The way from the start to the finish.</summary>
    [Authored] private float _length = 1200;

    /// <summary>Counts down, and then says that the race has begun.</summary>
    [Authored] private Label _signal;
    [Authored] private TamselAudioInfo? _countSound;
    [Authored] private TamselAudioInfo? _goSound;

    private float _start, _way, _seconds;
    private int _place;

    private bool IsRunning => _race.QuickGamesState == QuickGamesBase.EQuickGamesState.PLAYING;

    protected override void OnCreate()
    {
        _player.sprites = _race.playerSprites;
        foreach (var enemy in _enemies)
            enemy.sprites = _race.enemySprites;
        LetRun(false);
        _start = _player.Transform.LocalPosition.X;
    }

    private void LetRun(bool run)
    {
        _player.Enabled = run;
        foreach (var enemy in _enemies)
            enemy.Enabled = run;
    }

    public IEnumerator CountDown()
    {
        _signal.SceneObject.SetActive(true);
        for (int left = CountFrom; left > 0; left--)
        {
            _signal.Text = $"{left}";
            _countSound?.Play(SceneObject);
            yield return Wait.Seconds(SecondsPerCount);
        }
        _signal.Text = LocalizationChartData.GetString(LocalizationDefDefines.RACE_GO);
        _goSound?.Play(SceneObject);
        Tweens.Call(SecondsPerCount, () => _signal.SceneObject.SetActive(false), _signal);
    }

    protected override void OnLateUpdate()
    {
        if (_player.Enabled != IsRunning)
            LetRun(IsRunning);
        if (IsRunning)
            _seconds += Clock.DeltaTime;
        float at = _player.Transform.LocalPosition.X;
        _way = Maths.Lerp(_way, at - _start, Clock.DeltaTime * Follow);
        Transform.LocalPosition = Transform.LocalPosition with { X = -_way };
        _ground.LocalPosition = _ground.LocalPosition with { X = MathF.Floor(_way / _repeat) * _repeat };
        int place = 1;
        float first = at;
        foreach (var enemy in _enemies)
        {
            if (enemy.Transform.LocalPosition.X <= at)
                continue;
            place++;
            first = MathF.Max(first, enemy.Transform.LocalPosition.X);
        }
        ShowPlace(place);
        if (first >= _start + _length)
            _race.Finish(place == 1, _seconds);
    }

    private void ShowPlace(int place)
    {
        if (place == _place)
            return;
        _place = place;
        string name = LocalizationChartData.GetString(LocalizationDefDefines.RACE_PLACE);
        _race.GetInChildren<QuickGamesHUD>()!.SetScore(name, $"{place} / {_enemies.Count + 1}");
    }
}
