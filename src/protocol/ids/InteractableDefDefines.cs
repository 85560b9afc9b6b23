/// <summary>Ids of what can be done in the world.</summary>
public static class InteractableDefDefines
{
    public const string INTERACT_DEFAULT = "849";
    public const string TAKE_INGREDIENT = "58321";
    public const string TAKE_SKETCH = "58322";
}
