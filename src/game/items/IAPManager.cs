/// <summary>Products that can be bought.</summary>
public partial class IAPManager : SingletonManagerBase<IAPManager>;
