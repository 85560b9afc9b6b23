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
    internal static global::Core Start(Action<global::Core>? fill = null) => new SceneObject("Core").Add<global::Core>(core =>
    {
        core.messageManager = Template<MessageManager>();
        fill?.Invoke(core);
    });
}
