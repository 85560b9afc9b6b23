// Initializing an interactable takes time. So they are initialized one after another, the nearest first.
public partial class Interactable
{
    private const int WorthSorting = 6;

    /// <summary>One is initialized in each frame, and in longer frames as many as in frames of this length.</summary>
    private const float UsualFrame = 1 / 60f;

    private static readonly List<Interactable> _waiting = [];
    private static Routine? _interactableInitializer;
    private static bool _initializerNeedsSorting;

    public static void AddToInitializer(Interactable inInteractable)
    {
        _waiting.Add(inInteractable);
        _initializerNeedsSorting = true;
        if (_interactableInitializer is not { IsRunning: true })
            _interactableInitializer = GCR.instance.OrNull()?.StartRoutine(InitializeAll());
    }

    private static IEnumerator InitializeAll()
    {
        float seconds = 0;
        for (bool isFirst = true; _waiting.Count > 0; isFirst = false)
        {
            if (!isFirst && _initializerNeedsSorting && _waiting.Count >= WorthSorting)
            {
                // Between two levels there is no player, so there are no distances to sort by.
                while (!Avatar_Local.instance.Exists())
                    yield return null;
                _initializerNeedsSorting = false;
                SortWaiting(Avatar_Local.instance.Transform.Position);
            }
            if (_waiting.Count == 0)
                break;
            var next = _waiting[0];
            _waiting.RemoveAt(0);
            if (next.Exists())
                next.Initialize();
            seconds -= UsualFrame;
            if (seconds >= UsualFrame)
                continue;
            yield return null;
            seconds = Clock.DeltaTime;
        }
    }

    private static void SortWaiting(Vector3 player)
    {
        _waiting.RemoveAll(static interactable => !interactable.Exists());
        _waiting.Sort((a, b) =>
            Vector3.DistanceSquared(a.Transform.Position, player).CompareTo(Vector3.DistanceSquared(b.Transform.Position, player)));
    }
}
