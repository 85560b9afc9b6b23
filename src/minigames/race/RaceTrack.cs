/// <summary>The ground of a race. It moves so that the player's racer stays in view, and tells who is ahead.</summary>
public class RaceTrack : BehaviourBase
{
    /// <summary>How fast the view follows: the share of the way in a second.</summary>
    private const float Follow = 6;

    [Authored] private RaceController _race;
    [Authored] private RacerController _player;
    [Authored] private List<RacerController> _enemies = [];

    /// <summary>A strip of ground that looks the same after each <see cref="_repeat"/>.</summary>
    [Authored] private Transform _ground;
    [Authored] private float _repeat = 250;

    private float _start, _way;
    private int _place;

    protected override void OnCreate()
    {
        _player.sprites = _race.playerSprites;
        foreach (var enemy in _enemies)
            (enemy.sprites, enemy.Enabled) = (_race.enemySprites, false);
        _start = _player.Transform.LocalPosition.X;
    }

    protected override void OnLateUpdate()
    {
        float at = _player.Transform.LocalPosition.X;
        _way = Maths.Lerp(_way, at - _start, Clock.DeltaTime * Follow);
        Transform.LocalPosition = Transform.LocalPosition with { X = -_way };
        _ground.LocalPosition = _ground.LocalPosition with { X = MathF.Floor(_way / _repeat) * _repeat };
        int place = 1;
        foreach (var enemy in _enemies)
        {
            // The race begins with the player's first step.
            enemy.Enabled |= at > _start;
            if (enemy.Transform.LocalPosition.X > at)
                place++;
        }
        ShowPlace(place);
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
