/// <summary>Shares loaded assets among those who show them.</summary>
public partial class CoreObjectCacheManager : CoreManagerBase<CoreObjectCacheManager>;
