/// <summary>Base of the framework's managers, each reached through the framework class: <c>CoreWindowManager.coreInstance</c>.</summary>
public abstract class CoreManagerBase<T> : ManagerBase where T : ManagerBase
{
    [SetInstance] public static T? coreInstance;
}
