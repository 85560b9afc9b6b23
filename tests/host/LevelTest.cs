namespace Tamsel.Tests;

/// <summary>Inside a level of the world or a gallery, without the server's players.</summary>
public abstract class LevelTest : GameTest
{
    protected void LoadLevel(string scene)
    {
        Preferences.Set(CorePlatformManager.QualityPreference, (int)DeviceQualityLevel.High);
        StartGame();
        Scenes.Load(scene);
        Until(() => Scenes.Find(scene) is not null);
        // The templates of world objects come with the first frames.
        SceneObject? first = null;
        Until(() => (first = WorldObjectManager.Create<ActorInfo>(WorldObjectDefDefines.ACTOR_DUMMY, null, Vector3.Zero, Quaternion.Identity))
            .Exists());
        first!.Destroy();
    }

    /// <summary>The player's creature, built as in the game.</summary>
    protected Avatar_Local AddCreature(Vector3 at)
    {
        var creature = WorldObjectManager.Create<ActorInfo>(WorldObjectDefDefines.ACTOR_LOCAL, null, at, Quaternion.Identity)!.Get<Avatar_Local>()!;
        creature.SetDefault();
        Until(() => creature.BuildState == ActorBuildState.Built);
        return creature;
    }
}
