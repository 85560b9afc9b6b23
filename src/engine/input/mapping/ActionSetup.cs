namespace Tamsel.Engine;

/// <summary>The authored maps that each player starts with, and the custom controllers that they use.</summary>
public sealed class ActionSetup : Asset
{
    public List<ActionMap> Maps = [];
    public List<CustomControllerInfo> CustomControllers = [];
}

[Authored]
public sealed class CustomControllerInfo
{
    public int Source;
    public string Name = "";
    public string TypeId = "";
}
