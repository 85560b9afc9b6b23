namespace Tamsel.Engine;

/// <summary>Base of every interface that components implement and that others hold references to.</summary>
public interface IComponent
{
    SceneObject SceneObject { get; }
}
