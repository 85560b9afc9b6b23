namespace Tamsel.Engine;

/// <summary>Base of the interfaces that components implement. It lets references of such a type be tested with <c>Exists</c>.</summary>
public interface IComponent
{
    SceneObject SceneObject { get; }
}
