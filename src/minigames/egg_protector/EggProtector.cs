/// <summary>Coconuts fall on a nest, and the player catches them with the guard. Players win if enough eggs are left to hatch.</summary>
public class EggProtector : QuickGamesBase
{
    /// <summary>How far the guard moves in a step.</summary>
    private const float GuardStep = 9;

    /// <summary>The guard stops if the pointer is as near as this.</summary>
    private const float NearEnough = 12;

    [Authored] private Rect _player;

    /// <summary>The egg and the enemy that are copied.</summary>
    [Authored] private EggProtectorEggController _egg;
    [Authored] private Rect _enemy;

    /// <summary>The open beak. Whatever falls into it is caught.</summary>
    [Authored] private Rect _catcher;
    [Authored] private LocalizedText _eggsText;
    [Authored] private TamselAudioInfo? _catchSound, _crackSound, _hatchSound;

    public int numEggs = 8;

    /// <summary>How many eggs must be left at the end.</summary>
    public int eggsToWin = 5;

    /// <summary>Seconds between two enemies.</summary>
    public float enemySpawnWait = 0.5f;

    /// <summary>The speed at which enemies begin, in units per second, and how much it grows in a second.</summary>
    public float enemySpeed = 120, enemyGravity = 420;

    private readonly List<EggProtectorEggController> _eggs = [];
    private readonly List<(Rect Place, float Speed)> _enemies = [];
    private float _spawnWait;

    public Rect player => _player;
    public IEnumerable<Rect> enemies => _enemies.Select(static enemy => enemy.Place);
    private Rect Board => _player.ParentRect!;

    protected override void MStart()
    {
        base.MStart();
        QuickGamesResults = EQuickGamesResults.SURVIVING;
        float width = ((Rect)_egg.Transform).Width, gap = (Board.Width - width * numEggs) / (numEggs + 1);
        for (int i = 0; i < numEggs; i++)
        {
            var egg = _egg.SceneObject.Copy(_egg.SceneObject.Parent, active: true).Get<EggProtectorEggController>()!;
            egg.Place.AnchoredPosition = egg.Place.AnchoredPosition with { X = gap + i * (gap + width) };
            _eggs.Add(egg);
        }
        _egg.SceneObject.SetActive(false);
        _enemy.SceneObject.SetActive(false);
        ShowCount();
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return base.ShowIntro();
    }

    private void ShowCount() => _quickGamesHUD!.SetScore(_eggsText.ToString(), $"{_eggs.Count}");

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        _currentTimeToComplete -= GameSteps.Seconds;
        _spawnWait += GameSteps.Seconds;
        // The last ones still come down before the eggs hatch.
        if (_spawnWait > enemySpawnWait && _currentTimeToComplete > 0)
            SpawnEnemy();
        HandleInput();
        MoveOn();
        if (_currentTimeToComplete <= 0 && _enemies.Count == 0)
            EndWith(EQuickGamesResults.WIN);
    }

    /// <summary>Coconuts that are still in the air at the end come down, too.</summary>
    protected override void MoveOn()
    {
        for (int i = _enemies.Count - 1; i >= 0; i--)
            Drop(i);
    }

    private void SpawnEnemy()
    {
        _spawnWait = 0;
        var enemy = (Rect)_enemy.SceneObject.Copy(_enemy.SceneObject.Parent, active: true).Transform;
        enemy.AnchoredPosition = new Vector2(Rng.Range(10, Board.Width - enemy.Width - 10), enemy.Height);
        _enemies.Add((enemy, enemySpeed));
    }

    /// <summary>The guard walks with the keys, or towards the pointer while the mouse is held.</summary>
    private void HandleInput()
    {
        float way = (GameKeys.Left.IsHeld ? -1 : GameKeys.Sideways) * GuardStep;
        if (way == 0 && Mouse.IsHeld(MouseButton.Left))
        {
            float pointer = PointerOn(Board).X + Board.Width * Board.Pivot.X - _player.AnchoredPosition.X - _player.Width / 2;
            way = MathF.Abs(pointer) < NearEnough ? 0 : MathF.Sign(pointer) * GuardStep;
        }
        if (way == 0)
            return;
        float x = Math.Clamp(_player.AnchoredPosition.X + way, 0, Board.Width - _player.Width);
        _player.AnchoredPosition = _player.AnchoredPosition with { X = x };
    }

    private void Drop(int index)
    {
        var (enemy, speed) = _enemies[index];
        enemy.AnchoredPosition -= new Vector2(0, speed * GameSteps.Seconds);
        enemy.LocalAngles += new Vector3(0, 0, 2);
        _enemies[index] = (enemy, speed + enemyGravity * GameSteps.Seconds);
        float x = enemy.AnchoredPosition.X + enemy.Width / 2, y = enemy.AnchoredPosition.Y - enemy.Height / 2;
        float beak = _player.AnchoredPosition.Y;
        if (y <= beak && y > beak - _catcher.Height && MathF.Abs(x - _player.AnchoredPosition.X - _player.Width / 2) < _catcher.Width / 2)
        {
            _player.PunchScale(new Vector3(0.12f, -0.12f, 0), 0.25f);
            Remove(index, _catchSound);
        }
        else if (_eggs.Find(egg => egg.IsHit(x, y)).OrNull() is { } hit)
        {
            hit.Crack();
            _eggs.Remove(hit);
            ShowCount();
            Remove(index, _crackSound);
            if (_eggs.Count < eggsToWin)
                EndWith(EQuickGamesResults.LOSE);
        }
        else if (y < -Board.Height)
            Remove(index, null);
    }

    private void Remove(int index, TamselAudioInfo? sound)
    {
        sound?.Play(SceneObject);
        _enemies[index].Place.SceneObject.Destroy();
        _enemies.RemoveAt(index);
    }

    protected override IEnumerator ShowResults()
    {
        if (QuickGamesResults == EQuickGamesResults.WIN)
        {
            foreach (var egg in _eggs)
            {
                egg.Hatch();
                _hatchSound?.Play(SceneObject);
                yield return Wait.Seconds(0.1f);
            }
        }
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
