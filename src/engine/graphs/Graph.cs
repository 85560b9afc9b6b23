namespace Tamsel.Engine;

/// <summary>A behaviour graph for any number of objects. Each object runs its own copy.</summary>
public class Graph : Asset
{
    public GraphNode Root;

    /// <summary>Variables that are added to each object's blackboard, unless it already has them.</summary>
    public List<BlackboardVariable> Variables = [];
}

/// <summary>One object's copy of a graph.</summary>
[Authored]
internal sealed class GraphBody
{
    public GraphNode? Root;
    public List<BlackboardVariable> Variables = [];

    internal static GraphBody Of(Graph graph)
    {
        var copy = new GraphBody();
        Copies.CopyFields(new GraphBody { Root = graph.Root, Variables = graph.Variables }, copy);
        return copy;
    }
}
