/// <summary>Base of the components that defs and items are made of.</summary>
public abstract class ComponentBase;
