/*
 * Counts how often a scene's content is read, to check that a preparation serves one load only.
 * Content adds to _reads on its first Prepare, and Load runs frames until a background load must
 * be over.
 */
namespace Tamsel.Engine.Tests;

public class PreparedSceneTests : EngineTest
{
    private int _reads;

    private sealed class Content(PreparedSceneTests test) : ISceneContent
    {
        public bool IsReady { get; private set; }
        public float Progress => IsReady ? 1 : 0;
        public List<SceneObject> Build() => [];

        public void Prepare()
        {
            test._reads += IsReady ? 0 : 1;
            IsReady = true;
        }
    }

    [Fact]
    public void A_prepared_scene_is_read_once_and_forgotten_when_dropped()
    {
        Scenes.AddSource(name => name == "Hall" ? new Content(this) : null);
        Scenes.Prepare("Hall");
        Scenes.Prepare("Hall");
        Load();
        Assert.Equal(1, _reads);

        // It was used up by the first load.
        Load();
        Assert.Equal(2, _reads);

        Scenes.Prepare("Hall");
        Scenes.DropPrepared();
        Load();
        // Two more reads: the third for the preparation that is dropped, the fourth for the load
        // that then starts afresh.
        Assert.Equal(4, _reads);
    }

    private void Load()
    {
        var loading = Scenes.Load("Hall", inBackground: true);
        Frames();
        Assert.True(loading is { IsOver: true, HasFailed: false });
    }
}
