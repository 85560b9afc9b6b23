/// <summary>
/// Base of the steps that the game server runs too. A step that does nothing on the client passes at once.
/// </summary>
public abstract class NetworkActionTask : ActionTask, IServerStep
{
    public virtual string[]? ToServer(ServerValues values) => null;
}

/// <summary>A step of the game server that works on a component of its object.</summary>
public abstract class NetworkActionTask<T> : NetworkActionTask where T : class
{
    protected T? Agent => AgentObject.Get<T>();
}

/// <summary>Base of the conditions that the game server checks too. On the client they hold, unless they have a check of their own.</summary>
public abstract class NetworkConditionTask : ConditionTask, IServerStep
{
    public virtual string[]? ToServer(ServerValues values) => null;
}

/// <summary>A condition of the game server on a component of its object.</summary>
public abstract class NetworkConditionTask<T> : NetworkConditionTask where T : class
{
    protected T? Agent => AgentObject.Get<T>();
}
