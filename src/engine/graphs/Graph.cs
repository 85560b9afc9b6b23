namespace Tamsel.Engine;

/// <summary>A behaviour graph that several objects use. Each runs a copy of its own.</summary>
public class Graph : Asset
{
    public GraphNode Root;

    /// <summary>Added to the blackboard of each object that does not have them.</summary>
    public List<BlackboardVariable> Variables = [];
}

/// <summary>A graph that one owner runs.</summary>
[Authored]
internal sealed class GraphBody
{
    public GraphNode? Root;
    public List<BlackboardVariable> Variables = [];

    internal static GraphBody Of(Graph graph)
    {
        var own = new GraphBody();
        Copies.CopyFields(new GraphBody { Root = graph.Root, Variables = graph.Variables }, own);
        return own;
    }
}
