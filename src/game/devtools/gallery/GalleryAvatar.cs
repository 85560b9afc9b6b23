using System.Numerics;

/// <summary>
/// Lets a player's creature walk in a scene without the rest of the game: it gets a ready-made body and its frames from here.
/// Keys work as in the game. A tour presses them by itself: "3 W" holds W for 3 seconds, "1 W+Space" two keys, "2" none.
/// </summary>
public sealed class GalleryAvatar : Behaviour
{
    public ActorBase Actor;
    public SceneObject Body;
    public TamselInputManager Input;
    public ActionSetup Setup;
    public Camera? Follower;
    public Vector3 CameraAt = new(0, 1.7f, -4.6f);
    public List<string> Tour = [];

    private readonly HashSet<Key> _held = [];
    private int _leg = -1;
    private float _left;

    protected override void OnStart()
    {
        TamselInputManager.instance = Input;
        ActionInput.Use(Setup);
        var animator = Body.Get<Animator>();
        Body.SetParent(Actor.BodyTransform);
        Body.Transform.ResetLocal();
        Actor.BodyAnimator = animator;
        Actor.AwakeInternal();
        Actor.OnEnableInternal();
        Actor.StartInternal();
        Actor.MoverReset();
        Actor.BuildMover();
        Actor.BuildState = ActorBuildState.Built;
    }

    protected override void OnUpdate()
    {
        GoOn();
        Actor.UpdateInternal();
    }

    private void GoOn()
    {
        _left -= Clock.DeltaTime;
        if (_left > 0 || Tour.Count == 0)
            return;
        foreach (var key in _held)
            Hand.LetGo(key);
        _held.Clear();
        _leg = (_leg + 1) % Tour.Count;
        string[] words = Tour[_leg].Split(' ', '+');
        _left += float.Parse(words[0], System.Globalization.CultureInfo.InvariantCulture);
        foreach (string word in words[1..])
        {
            var key = Enum.Parse<Key>(word);
            Hand.Hold(key);
            _held.Add(key);
        }
    }

    protected override void OnLateUpdate()
    {
        if (!Follower.Exists())
            return;
        var target = Actor.Transform.Position + Vector3.UnitY * 0.45f;
        Follower.Transform.Position = Actor.Transform.Position + CameraAt;
        Follower.Transform.Rotation = Rotations.Look(target - Follower.Transform.Position);
    }
}
