/// <summary>Its camera sees no fog.</summary>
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
