// What a creature does beside moving: looking around, sitting, dancing.
public partial class ActorBase
{
    protected ActorActionType _nextActionType;

    public void SetAction(ActorActionType inValue) => _nextActionType = inValue;

    private IEnumerator ActionCoroutine()
    {
        yield break;
    }
}
