namespace Tamsel.Engine;

public abstract class Widget : Behaviour
{
    internal static void RefreshBelow(SceneObject root) { }
}
