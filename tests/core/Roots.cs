namespace Tamsel.Core.Tests;

/// <summary>App roots as small as a test needs them.</summary>
internal static class Roots
{
    /// <summary>A manager in an object that is switched off: what a root copies its managers from.</summary>
    internal static T Template<T>() where T : ManagerBase, new()
    {
        var template = new SceneObject(typeof(T).Name);
        template.SetActive(false);
        return template.Add<T>();
    }

    /// <summary>The main root with a message bus and what the test adds.</summary>
    internal static GameCore Start(Action<GameCore>? fill = null) => new SceneObject("Core").Add<GameCore>(core =>
    {
        core.messageManager = Template<MessageManager>();
        fill?.Invoke(core);
    });
}
