/// <summary>Fixes an object, or short-lived copies of it, to joints of a model.</summary>
public class BoneAttacher : ManagedBehaviour
{
    public enum EState { Attach = 0, Instance = 1 }

    [Authored] private SceneObject _objectReference;

    /// <summary>Seconds until a copy disappears.</summary>
    [Authored] private float _instanceDestroyTimer = 1;
    public EState state = EState.Instance;
    private string _lastBoneName = "";
    private Transform? _lastBone;
    public WiredEvent OnSetup = new();

    /// <param name="inBoneName">The name of the joint contains this text.</param>
    [Callable]
    public void Setup(string inBoneName)
    {
        if (string.IsNullOrEmpty(inBoneName))
            return;
        bool isNew = inBoneName != _lastBoneName;
        if (isNew)
            (_lastBoneName, _lastBone) = (inBoneName, Transform.FindChildByName(inBoneName));
        if (_lastBone.Exists() && (isNew || state == EState.Instance))
            Setup();
    }

    public void Setup()
    {
        if (!_lastBone.Exists())
            return;
        var attached = _objectReference;
        if (state == EState.Instance)
        {
            attached = CoreSharedUtils.Instance(_objectReference, _lastBone.Position, _lastBone.Rotation)!;
            attached.Destroy(_instanceDestroyTimer);
        }
        attached.Transform.SetParentAndResetToZero(_lastBone);
        attached.SetActive(true);
        OnSetup.Invoke();
    }
}
