using System.Globalization;

/// <summary>
/// Dresses the player's creature and lets it go about by itself: it presses the keys of a tour, "3 W" holds W for 3 seconds,
/// "1 W+Space" two keys, "2" none, "4 Dance" does what the action of that name does, "4 away" goes to the place
/// "gallery" of the map. Without a tour it waits for the player's own keys.
/// </summary>
public sealed class GalleryAvatar : Behaviour
{
    public Avatar_Local Avatar;
    [ChartDef("CraftableItem")] public string ClassDefID = CraftableItemDefDefines.CLASS00_REDFOX;

    /// <summary>Further looks to try.</summary>
    [ChartDef("CraftableItem")] public List<string> Looks = [];

    /// <summary>Null: the player's own camera shows the creature.</summary>
    public Camera? Follower;
    public Vector3 CameraAt = new(0, 1.7f, -4.6f);
    public List<string> Tour = [];

    private readonly HashSet<Key> _held = [];
    private int _leg = -1, _nextLook;
    private float _left;

    protected override void OnStart() => Wear(ClassDefID);

    [Callable] public void WearNext() => Wear(Looks[_nextLook++ % Looks.Count]);

    private void Wear(string lookDefID)
    {
        if (BaseDef.GetDefComponent<ActorInfoDefComponent>(lookDefID, true)?.serializedActorInfo is { } look)
            Avatar.SetNewInfo(look);
    }

    protected override void OnUpdate()
    {
        if (Avatar.BuildState != ActorBuildState.Built || Tour.Count == 0 || (_left -= Clock.DeltaTime) > 0)
            return;
        foreach (var key in _held)
            Hand.LetGo(key);
        _held.Clear();
        _leg = (_leg + 1) % Tour.Count;
        string[] words = Tour[_leg].Split(' ', '+');
        _left += float.Parse(words[0], CultureInfo.InvariantCulture);
        foreach (string word in words[1..])
        {
            if (word == "away")
                Avatar.StartRoutine(Avatar.TeleportToWorldLocation("gallery"));
            else if (Enum.TryParse(word, out ActorActionType action))
                Avatar.SetAction(action);
            else if (_held.Add(Enum.Parse<Key>(word)))
                Hand.Hold(Enum.Parse<Key>(word));
        }
    }

    protected override void OnLateUpdate()
    {
        // Creatures of players who haven't shaped them yet are too small to be seen.
        Avatar.BodyTransform.Transform.LocalScale = Vector3.One;
        if (!Follower.Exists())
            return;
        var target = Avatar.Transform.Position;
        Follower.Transform.Position = target + CameraAt;
        Follower.Transform.Rotation = Rotations.Look(Vector3.UnitY * 0.45f - CameraAt);
    }
}
