namespace Tamsel.Engine;

/// <summary>A value in a step of a graph. Set in content, or read from a variable each time it is used.</summary>
public interface IGraphValue
{
    /// <summary>The variable to read and write. Empty for a fixed value. In content, write "$name".</summary>
    string Variable { get; set; }

    internal void Bind(Blackboard board);
}

[Authored]
public sealed class GraphValue<T> : IGraphValue
{
    [Authored] private T? _value;
    [Authored] private string _variable = "";
    private Blackboard? _board;

    public GraphValue() { }

    public GraphValue(T? value) => _value = value;

    public string Variable
    {
        get => _variable;
        set => _variable = value;
    }

    public T? Value
    {
        get => _variable.Length == 0 || !_board.Exists() ? _value : _board.Get<T>(_variable);
        set
        {
            if (_variable.Length == 0 || !_board.Exists())
                _value = value;
            else
                _board.Set(_variable, value);
        }
    }

    void IGraphValue.Bind(Blackboard board) => _board = board;

    public static implicit operator GraphValue<T>(T value) => new(value);

    public override string ToString() => _variable.Length > 0 ? "$" + _variable : _value?.ToString() ?? "";
}

/// <summary>Connects the values of a step with the graph's variables. Includes values in its lists and records.</summary>
internal static class GraphValues
{
    internal static void Bind(object step, Blackboard board)
    {
        foreach (var field in FieldTable.Of(step.GetType()).Fields)
        {
            var itemType = field.Type;
            if (itemType.IsArray)
                itemType = itemType.GetElementType()!;
            else if (itemType.IsGenericType && itemType.GetGenericTypeDefinition() == typeof(List<>))
                itemType = itemType.GenericTypeArguments[0];
            if (!itemType.IsClass || itemType == typeof(string)
                || itemType.IsAssignableTo(typeof(GraphNode)) || itemType.IsAssignableTo(typeof(EngineObject)))
                continue;
            object? value = field.Get(step);
            if (value is System.Collections.IEnumerable items and not IGraphValue)
            {
                foreach (object? item in items)
                    BindOne(item, board);
            }
            else
                BindOne(value, board);
        }
    }

    private static void BindOne(object? value, Blackboard board)
    {
        if (value is IGraphValue bound)
            bound.Bind(board);
        else if (value is not null && value.GetType().IsDefined(typeof(AuthoredAttribute), true) && value is not WiredCalls)
            Bind(value, board);
    }
}
