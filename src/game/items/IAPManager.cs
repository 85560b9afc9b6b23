/// <summary>Products that can be bought.</summary>
public class IAPManager : SingletonManagerBase<IAPManager>;
