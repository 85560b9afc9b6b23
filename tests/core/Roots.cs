namespace Tamsel.Core.Tests;

/// <summary>Starts small app roots with only the managers that a test needs.</summary>
internal static class Roots
{
    /// <summary>Makes a template for a manager. Roots copy their managers from such inactive objects.</summary>
    internal static T Template<T>() where T : ManagerBase, new()
    {
        var template = new SceneObject(typeof(T).Name);
        template.SetActive(false);
        return template.Add<T>();
    }

    /// <summary>Starts the main root with a message bus and the managers that the test adds.</summary>
    internal static GameCore Start(Action<GameCore>? fill = null) => new SceneObject("Core").Add<GameCore>(core =>
    {
        core.messageManager = Template<MessageManager>();
        fill?.Invoke(core);
    });
}
