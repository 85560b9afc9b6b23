/// <summary>Sent when the world map is ready for its window.</summary>
public class UIWorldMapStageLoadedMessage(UI_WorldMapStage stage) : Message
{
    public readonly UI_WorldMapStage stage = stage;
}
