/// <summary>Puts a game's screens behind all windows, so that a question, a shop or a gift that opens over the game can be seen and used.</summary>
[Requires(typeof(Canvas))]
public class GameCanvas : BehaviourBase
{
    /// <summary>The canvases with the windows have the orders from 0 on. What belongs to the world lies at -10.</summary>
    private const int BehindWindows = -9;

    protected override void OnStart()
    {
        base.OnStart();
        this.DoAfter(() => !this.Exists() || UI_CanvasRoot.instance.Exists(), () =>
        {
            if (!this.Exists())
                return;
            var canvas = Get<Canvas>()!;
            (canvas.Camera, canvas.Kind) = (UI_CanvasRoot.instance!.UICamera, CanvasKind.Camera);
            canvas.Order += BehindWindows;
        });
    }
}
