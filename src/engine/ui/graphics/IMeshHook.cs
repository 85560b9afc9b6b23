namespace Tamsel.Engine;

/// <summary>
/// Changes the vertices of the graphic on the same object after they are built. Several hooks run in the order of the components.
/// </summary>
public interface IMeshHook : IComponent
{
    void Modify(MeshWriter mesh);
}
