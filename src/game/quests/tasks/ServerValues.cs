/// <summary>A step or condition of a graph that the game server runs too.</summary>
public interface IServerStep
{
    /// <summary>
    /// The command for the server, then its parameters. Null if the server has nothing to do. Called while the content is built, when
    /// no object of the level lives.
    /// </summary>
    string[]? ToServer(ServerValues values);
}

/// <summary>Reads the values of a step while the content is built, and takes its mistakes.</summary>
/// <param name="owner">The object that runs the graph.</param>
/// <param name="agentId">The id of the object that the step works on. Empty if the server doesn't know it.</param>
/// <param name="landObjectsId">The definition of the level's objects.</param>
/// <param name="fail">Takes the message about a mistake.</param>
public sealed class ServerValues(SceneObject owner, string agentId, string landObjectsId, Action<string> fail)
{
    public string AgentId => agentId;
    public string LandObjectsId => landObjectsId;

    public string[]? Fail(string message)
    {
        fail(message);
        return null;
    }

    public string[]? Refuse(Comparison comparison) =>
        Fail($"The server can't compare by {comparison}: use EqualTo, GreaterOrEqualTo or LessOrEqualTo.");

    public string Text<T>(GraphValue<T> value) => $"{Read(value)}";

    public T? Read<T>(GraphValue<T> value) => Read(owner, value);

    /// <summary>The value, or that of the object's variable: graphs know their variables only while they run.</summary>
    internal static T? Read<T>(SceneObject owner, GraphValue<T> value)
    {
        if (value.Variable.Length == 0)
            return value.Value;
        var board = owner.Get<Blackboard>();
        return board.Exists() ? board.Get<T>(value.Variable) : default;
    }
}
