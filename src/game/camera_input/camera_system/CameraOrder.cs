namespace Ardmoth;

/// <summary>Who moves first at the end of a frame, so that no camera is a frame behind what it shows.</summary>
public static class CameraOrder
{
    public const int Rig = 100;
    public const int Target = 110;
    public const int System = 200;
}
