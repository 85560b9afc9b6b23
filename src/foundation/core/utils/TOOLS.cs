/// <summary>Ids under which tools ask the authoring service for access.</summary>
public static class TOOLS
{
    public const string PROPERTY_EDITOR = "4543";
}
