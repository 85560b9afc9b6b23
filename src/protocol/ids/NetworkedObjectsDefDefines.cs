/// <summary>Ids of the definitions that hold the objects of levels.</summary>
public static class NetworkedObjectsDefDefines
{
    public const string FERNHOLLOW_OBJECTS = "22973";
    public const string EMBERCOAST_OBJECTS = "22974";
}
