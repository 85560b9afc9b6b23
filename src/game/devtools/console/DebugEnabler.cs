/// <summary>Objects that a developer can switch on and off one by one.</summary>
[NotYetUsed("For developers who look for the slow part of a scene.")]
public class DebugEnabler : ManagedBehaviour
{
    [Authored] private List<Reference> _references = [];

    public IReadOnlyList<Reference> References => _references;

    [Authored]
    public class Reference
    {
        public bool activeOnStart;
        public SceneObject? gameObject;

        private bool _active;

        /// <summary>The state that was set last.</summary>
        public bool Active
        {
            get => _active;
            set
            {
                if (_active == value)
                    return;
                _active = value;
                CoreSharedUtils.SetActive(gameObject, value);
            }
        }
    }
}
