public partial class CritterController
{
    /// <summary>One of the animals, with its home and what it does at the moment.</summary>
    [Authored]
    public class CritterInfo
    {
        private const float FarRange = 1000;

        public SceneObject gameObject;

        /// <summary>Where the animal was when its speed was last measured.</summary>
        public Vector3 priorLocation;

        /// <summary>The animal's home, relative to the controller.</summary>
        public Vector3 spawnOffset;
        public ClipAnimation? animation;
        internal Vector3? moveTo;

        /// <summary>Seconds until the next stroll. An animal that begins with 0 never strolls.</summary>
        public float idleTimer;

        /// <summary>If true, the animal stays so near its home that the server accepts players who use it.</summary>
        public bool requireServerValidation = true;
        internal Vector3? moveToDir;
        internal float speed;
        internal bool idle;
        private bool _agentChecked, _useChecked;
        private WalkAgent? _agent;
        private Interactable? _use;
        private InteractableDefComponent? _interactableDefComponent;

        public CritterInfo() { }

        public CritterInfo(SceneObject critter, bool validates)
        {
            (gameObject, requireServerValidation) = (critter, validates);
            priorLocation = critter.Transform.Position;
        }

        public WalkAgent? agent
        {
            get
            {
                if (!_agentChecked)
                {
                    _agentChecked = true;
                    _agent = gameObject.Get<WalkAgent>();
                    if (!_agent.Exists())
                        Dbg.LogError($"{gameObject.Path} has no WalkAgent, so it walks without looking for a way", gameObject);
                }
                return _agent.OrNull();
            }
        }

        public InteractableDefComponent? interactableDefComponent
        {
            get
            {
                if (Use.OrNull() is { } use)
                    _interactableDefComponent ??= InteractableChartData.GetDefComponentWithDefID<InteractableDefComponent>(use.interactableDefId);
                return _interactableDefComponent;
            }
        }

        /// <summary>What players can do with the animal.</summary>
        internal Interactable? Use
        {
            get
            {
                if (!_useChecked)
                    (_useChecked, _use) = (true, gameObject.Get<Interactable>());
                return _use;
            }
        }

        /// <summary>Whether the player is busy with the animal. It stays until the steps of the interaction are over.</summary>
        internal bool IsUsed => (Use.OrNull() as Interaction)?.behaviourTreeOwner.OrNull() is { IsRunning: true };

        /// <summary>How far the animal may go from its home.</summary>
        public float allowedInteractRange =>
            requireServerValidation && interactableDefComponent is { } def ? def.interactRange - 1 : FarRange;
    }
}
