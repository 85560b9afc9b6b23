/// <summary>
/// A field of geysers. Some rise in turn, some at random, and some all the time. They sleep until <see cref="Activate"/> is called.
/// </summary>
public class QuestGeyserManager : BehaviourBase, IPlayerTrap
{
    /// <summary>Geysers that rise together.</summary>
    [Authored]
    public class QuestGeyserCollection
    {
        public SceneObject geysersParent = null!;

        private List<QuestGeyser> geysers = [];

        public void Init()
        {
            geysers = geysersParent.GetAllInChildren<QuestGeyser>(inactive: true);
            geysers.ForEach(static geyser => geyser.InitGeyser());
        }

        internal void SetActive(bool active)
        {
            foreach (var geyser in geysers)
            {
                if (active)
                    geyser.Activate();
                else
                    geyser.Deactivate();
            }
        }
    }

    /// <summary>Groups of geysers that rise one after another.</summary>
    [Authored]
    public class QuestGeyserTimedSequence
    {
        public float geysersOnTime, geysersSwitchTime, geyserOffTime;
        public List<QuestGeyserCollection> timedGeysers = [];

        private int _collectionIndex;
        private float _geysersOnTime, _geysersSwitchTime, _geyserOffTime;

        public void InitSequence()
        {
            timedGeysers.ForEach(static collection => collection.Init());
            (_geysersOnTime, _collectionIndex) = (geysersOnTime, 0);
        }

        /// <summary>
        /// Lets the groups of geysers rise one after another. Waits while a group rises, between two groups, and before the first one rises
        /// again.
        /// </summary>
        public void UpdateSequence(float inDeltaTime)
        {
            if (timedGeysers.Count == 0)
                return;
            if (_geysersOnTime > 0)
            {
                if ((_geysersOnTime -= inDeltaTime) > 0)
                    return;
                timedGeysers[_collectionIndex++].SetActive(false);
                if (_collectionIndex < timedGeysers.Count)
                    _geysersSwitchTime = geysersSwitchTime;
                else
                    _geyserOffTime = geyserOffTime;
            }
            else if (_geysersSwitchTime > 0)
            {
                if ((_geysersSwitchTime -= inDeltaTime) <= 0)
                    Begin(_collectionIndex);
            }
            else if (_geyserOffTime > 0 && (_geyserOffTime -= inDeltaTime) <= 0)
                Begin(0);
        }

        private void Begin(int collection)
        {
            (_collectionIndex, _geysersOnTime) = (collection, geysersOnTime);
            timedGeysers[collection].SetActive(true);
        }
    }

    /// <summary>Brings the player back after an accident.</summary>
    public GraphOwner? respawnGraphOwner;
    public List<QuestGeyserTimedSequence> timedSequences = [];
    public SceneObject? randomGeysersParent;
    public SceneObject? alwaysOnGeysersParent;
    public float randomTimeOnMin = 2, randomTimeOnMax = 5, randomTimeOffMin = 2, randomTimeOffMax = 5;
    public TamselAudioEmitter? impactAudio;

    private List<QuestGeyser> _randomGeysers = [], _alwaysOnGeysers = [];
    private bool _active;

    public static QuestGeyserManager? instance { get; private set; }

    /// <summary>True while the player can't step aside, such as during a talk. The geysers then stay as they are.</summary>
    internal static bool IsResting => TamselInputManager.instance.OrNull() is not { HearsMoves: true };

    protected override void OnCreate() => instance = this;

    protected override void OnDestroy()
    {
        if (ReferenceEquals(instance, this))
            instance = null;
    }

    protected override void OnStart()
    {
        if (!respawnGraphOwner.Exists())
            Dbg.LogError("Missing respawnGraphOwner in inspector! Respawning will not work.", this);
        for (int i = timedSequences.Count - 1; i >= 0; i--)
            timedSequences[i].InitSequence();
        _randomGeysers = randomGeysersParent.OrNull()?.GetAllInChildren<QuestGeyser>(inactive: true) ?? [];
        _alwaysOnGeysers = alwaysOnGeysersParent.OrNull()?.GetAllInChildren<QuestGeyser>(inactive: true) ?? [];
        foreach (var geyser in _randomGeysers.Concat(_alwaysOnGeysers))
            geyser.InitGeyser();
    }

    [Callable]
    public void Activate()
    {
        if (_active)
            return;
        _active = true;
        _alwaysOnGeysers.ForEach(static geyser => geyser.Activate());
    }

    protected override void OnUpdate()
    {
        if (!_active || IsResting)
            return;
        for (int i = timedSequences.Count - 1; i >= 0; i--)
            timedSequences[i].UpdateSequence(Clock.DeltaTime);
        for (int i = _randomGeysers.Count - 1; i >= 0; i--)
            _randomGeysers[i].UpdateGeyserTime(Clock.DeltaTime);
    }

    public void TrapPlayer()
    {
        // Without the graph, nobody would bring the player back.
        if (respawnGraphOwner.OrNull() is not { IsRunning: false } graph)
            return;
        CaughtPlayer.Hold();
        if (Avatar_Local.instance.OrNull() is { } player)
            impactAudio.OrNull()?.audioInfo.Play(player.SceneObject);
        IPlayerTrap.Begin(graph, SceneObject);
    }
}
