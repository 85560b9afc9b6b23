/// <summary>Base of the components of defs and of items.</summary>
public abstract class ComponentBase;
