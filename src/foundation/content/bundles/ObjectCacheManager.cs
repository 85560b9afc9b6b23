/// <summary>The game's object cache.</summary>
public class ObjectCacheManager : CoreObjectCacheManager
{
    [SetInstance] public static ObjectCacheManager? instance;
}
