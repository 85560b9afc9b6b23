/// <summary>The game's object cache.</summary>
public partial class ObjectCacheManager : CoreObjectCacheManager
{
    [SetInstance] public static ObjectCacheManager? instance;
}
