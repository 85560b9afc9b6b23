/// <summary>Not built yet: will sell the products that cost real money.</summary>
public class IAPManager : SingletonManagerBase<IAPManager>;
