/// <summary>A world object that walks along the moves that the server sends.</summary>
public abstract partial class WorldObjectMover<T> : WorldObject<T> where T : WorldObjectInfo
{
    protected readonly List<WorldObjectMoverNode> _moverNodeQueue = [];

    /// <summary>One step along the queue; whoever moves by it calls this each frame.</summary>
    protected virtual void MUpdateMoverNodeQueue() { }

    /// <summary>A move has been reached.</summary>
    protected virtual void HandleNodeType(WorldObjectMoverNode node) { }
}
