namespace Tamsel.Benchmarks;

/// <summary>A running core with no more managers than a row needs.</summary>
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
