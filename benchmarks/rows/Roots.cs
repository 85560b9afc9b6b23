/*
 * Builds a core from inactive manager templates and runs one frame, so that callers can use the
 * managers as soon as Start returns. The quest manager is set only when a template is given.
 */
namespace Tamsel.Benchmarks;

/// <summary>Starts the game's core with only the managers that a measurement needs.</summary>
internal static class Roots
{
    internal static void Start(QuestManager? template = null)
    {
        new SceneObject("Core").Add<GameCore>(core =>
        {
            core.messageManager = Template<MessageManager>();
            if (template.Exists())
                core.questManager = template;
        });
        GameLoop.Frame(0.02f);
    }

    internal static T Template<T>() where T : ManagerBase, new()
    {
        var template = new SceneObject(typeof(T).Name);
        template.SetActive(false);
        return template.Add<T>();
    }
}
