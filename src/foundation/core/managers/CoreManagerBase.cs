/// <summary>
/// Base of the framework's managers. <see cref="coreInstance"/> is the live manager, reached through the framework class:
/// <c>CoreWindowManager.coreInstance</c>.
/// </summary>
public abstract class CoreManagerBase<T> : ManagerBase where T : ManagerBase
{
    [SetInstance] public static T? coreInstance;
}
