namespace Ardmoth;

/// <summary>The order in which cameras update at the end of a frame. Each one needs the new position of those before it.</summary>
public static class CameraOrder
{
    public const int Rig = 100;
    public const int Target = 110;
    public const int System = 200;
}
