/// <summary>A burning cinder walks about, and the player holds a rain cloud above it until it goes out.</summary>
public partial class DouseCinder : QuickGamesBase
{
    /// <summary>How fast keys and gamepad move the cloud, in units per second.</summary>
    private const float KeySpeed = 760;

    /// <summary>Drops disappear after this time at the latest.</summary>
    private const float LongestFall = 2.5f;

    public SceneObject obj_cloud = null!;

    /// <summary>The drop that is copied for the rain.</summary>
    public SceneObject obj_rain = null!;
    public SceneObject obj_cinder = null!;
    public SceneObject cinderFireFX = null!;
    public SceneObject cinderSmokeFX = null!;

    // Places are counted from the middle of the field.

    /// <summary>How far from the middle the cinder walks before it turns.</summary>
    public float targetMoveDistnceMaxX = 600;

    /// <summary>How far from the middle the cloud can be moved.</summary>
    public float cursorMoveDistnceMaxX = 470;

    /// <summary>The cinder's strength at the start. Each drop takes away <see cref="rainDamage"/>.</summary>
    public float cinderHPS = 100;
    public float cinderMoveSpeed = 5;

    /// <summary>Drops begin within this distance of the cloud's middle.</summary>
    public float rainXoffset = 50;
    public float rainDamage = 1;
    public float minRainStartSpeed = -1000;
    public float maxRainStartSpeed = -2000;

    /// <summary>The time between two drops, in seconds.</summary>
    public float timeBetweenRain = 0.01f;

    /// <summary>How long the cinder walks before the play begins, in seconds.</summary>
    public float timeForIntro = 2;

    /// <summary>Lies on the cinder, but doesn't darken with it.</summary>
    [Authored] private Picture _face;

    /// <summary>The face of a cinder that has gone out.</summary>
    [Authored] private Sprite _calmFace;
    [Authored] private TamselAudioEmitter _rainSound;
    [Authored] private TamselAudioEmitter _fireSound;
    [Authored] private TamselAudioInfo? _fizzleSound;

    private readonly List<SceneObject> _rainDrops = [];
    private readonly Collider[] _atPointer = new Collider[2];
    private Cinder _cinder = null!;
    private Collider _cloudCollider = null!;
    private Picture _cloudImage = null!;
    private float _cinderX, _cinderMoveDir, _cloudX;
    private int _cloudSiblingIndex, _shown = -1;
    private bool _draggingCloud, _isHeldByMouse, _wasPressed;

    protected override void MStart()
    {
        _cloudSiblingIndex = obj_cloud.SiblingIndex;
        _cloudCollider = obj_cloud.Get<Collider>()!;
        _cloudImage = obj_cloud.Get<Picture>()!;
        _cloudX = obj_cloud.Transform.LocalPosition.X;
        _cinderMoveDir = 1;
        if (Rng.Value < 0.5f)
            TurnCinder();
        _cinderX = Rng.Range(-targetMoveDistnceMaxX, targetMoveDistnceMaxX);
        PlaceCinder();
        _cinder = obj_cinder.Add<Cinder>(cinder => cinder.Game = this);
        base.MStart();
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        var steps = default(GameSteps);
        for (float left = timeForIntro; left > 0; left -= Clock.DeltaTime)
        {
            steps.AddFrame();
            while (steps.Next())
                MoveCinder();
            yield return null;
        }
        yield return base.ShowIntro();
    }

    private void TurnCinder()
    {
        _cinderMoveDir = -_cinderMoveDir;
        var scale = obj_cinder.Transform.LocalScale;
        obj_cinder.Transform.LocalScale = scale with { X = -scale.X };
    }

    private void PlaceCinder() => obj_cinder.Transform.LocalPosition = obj_cinder.Transform.LocalPosition with { X = _cinderX };

    /// <summary>One step of the cinder's walk. At the end of its way it turns at once.</summary>
    public void MoveCinder()
    {
        float step = cinderMoveSpeed * Clock.FixedDeltaTime;
        _cinderX += _cinderMoveDir * step;
        if (MathF.Abs(_cinderX) > targetMoveDistnceMaxX)
        {
            TurnCinder();
            _cinderX += _cinderMoveDir * step;
        }
        PlaceCinder();
    }

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        MoveCinder();
        // Players may take hold of the cloud before the play begins.
        bool isPressed = Mouse.IsHeld(MouseButton.Left);
        _isHeldByMouse = isPressed && (_isHeldByMouse || !_wasPressed && IsOnCloud(Mouse.Position));
        _wasPressed = isPressed;
        bool isHeld = _isHeldByMouse || GameKeys.Act.IsHeld;
        if (isHeld && !_draggingCloud)
        {
            _draggingCloud = true;
            _rainSound.Play();
            StartRoutine(MakeRain());
        }
        else if (!isHeld)
            LetCloudGo();
        MoveCloud();
        ShowProgress();
    }

    private void LetCloudGo()
    {
        if (_draggingCloud)
            _rainSound.Stop();
        _draggingCloud = _isHeldByMouse = false;
    }

    /// <summary>True on the solid part of the cloud's picture, if nothing else lies there.</summary>
    private bool IsOnCloud(Vector2 point) =>
        Physics.At(point, _atPointer) == 1 && ReferenceEquals(_atPointer[0], _cloudCollider) && _cloudImage.IsSolidAt(new Vector3(point, 0));

    /// <summary>Moves the cloud by one step: towards the mouse that holds it, or in the direction of the pressed keys.</summary>
    public void MoveCloud()
    {
        float x = _isHeldByMouse ? Mouse.Position.X - HUDElements!.Get<Canvas>()!.DisplaySize.X / 2 : _cloudX + GameKeys.Sideways * KeySpeed / 60;
        _cloudX = Math.Clamp(x, -cursorMoveDistnceMaxX, cursorMoveDistnceMaxX);
        obj_cloud.Transform.LocalPosition = obj_cloud.Transform.LocalPosition with { X = _cloudX };
    }

    public IEnumerator MakeRain()
    {
        float due = timeBetweenRain;
        while (_draggingCloud)
        {
            for (; due >= timeBetweenRain; due -= timeBetweenRain)
                MakeDrop();
            yield return null;
            due += MathF.Min(Clock.DeltaTime, 0.1f);
        }
    }

    private void MakeDrop()
    {
        var drop = obj_rain.Copy(obj_rain.Parent, active: true);
        var offset = Rng.InUnitSphere() * rainXoffset;
        drop.Transform.LocalPosition = obj_cloud.Transform.LocalPosition + offset with { Z = 0 };
        drop.Transform.LocalScale *= Rng.Range(1f, 2f);
        drop.SiblingIndex = _cloudSiblingIndex;
        drop.Get<Collider>()!.Ignore(_cloudCollider);
        drop.Get<RigidBody>()!.Kick(new Vector3(0, Rng.Range(minRainStartSpeed, maxRainStartSpeed), 0));
        _rainDrops.Add(drop);
        Tweens.Call(MathF.Min(LongestFall, _currentTimeToComplete), () => RemoveDrop(drop), drop);
    }

    private void RemoveDrop(SceneObject drop)
    {
        _rainDrops.Remove(drop);
        drop.Destroy();
    }

    /// <summary>Takes the drops away, one in each frame.</summary>
    public IEnumerator RemoveRain()
    {
        while (_rainDrops.Count > 0)
        {
            RemoveDrop(_rainDrops[^1]);
            yield return null;
        }
    }

    private void ShowProgress()
    {
        int left = (int)MathF.Ceiling(Math.Clamp(_cinder.Hps / _cinder.StartHps, 0, 1) * 100);
        if (_shown == left)
            return;
        _shown = left;
        _quickGamesHUD!.SetScore(LocalizationChartData.GetString(LocalizationDefDefines.CINDER_FIRE), $"{left} %");
    }

    public void CinderOut()
    {
        QuickGamesResults = EQuickGamesResults.WIN;
        ShowProgress();
        QuickGameResults();
    }

    protected override IEnumerator ShowResults()
    {
        LetCloudGo();
        _fireSound.Stop();
        StartRoutine(RemoveRain());
        bool isWon = QuickGamesResults == EQuickGamesResults.WIN;
        if (isWon)
            _fizzleSound?.Play(SceneObject);
        else
            _cinder.Rekindle();
        float seconds = timeForResultsGUI;
        _cinder.image.TweenColor(isWon ? Color.Black : Color.White, seconds).Eased(Ease.Linear);
        _cloudImage.TweenColor(Color.White.WithAlpha(0), seconds).Eased(Ease.Linear);
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
