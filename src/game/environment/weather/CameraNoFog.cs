/// <summary>Belongs on a camera that must show no fog, such as one for a map.</summary>
public class CameraNoFog : Behaviour, ICameraWatcher
{
    private bool doWeHaveFogInScene;

    void ICameraWatcher.BeforePicture(Camera camera)
    {
        doWeHaveFogInScene = Atmosphere.Current.HasFog;
        Atmosphere.Current.HasFog = false;
    }

    void ICameraWatcher.AfterPicture(Camera camera) => Atmosphere.Current.HasFog = doWeHaveFogInScene;
}
