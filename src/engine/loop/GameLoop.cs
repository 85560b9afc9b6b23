namespace Tamsel.Engine;

/// <summary>What the engine runs with.</summary>
public sealed record LoopOptions
{
    /// <summary>No window, graphics or sound; the caller steps the frames. For tests.</summary>
    public bool Headless { get; init; }

    /// <summary>Draws without a window: pictures are taken from the off-screen target.</summary>
    public bool Offscreen { get; init; }

    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;
    public string Title { get; init; } = "Tamsel";

    /// <summary>Where preferences and saved files go.</summary>
    public string DataFolder { get; init; } = "";

    /// <summary>Where the built content lies. Left out, it is looked for beside the program; empty for none.</summary>
    public string? ContentFolder { get; init; }
}

/// <summary>Starts the engine, runs its frames in their fixed order and ends it. The process holds one engine at a time.</summary>
public static class GameLoop
{
    public static bool IsRunning { get; private set; }
    public static bool IsQuitting { get; private set; }
    public static LoopOptions Options { get; private set; } = new();

    /// <summary>Asked by <see cref="Quit"/>; the frame in progress is still completed.</summary>
    public static bool QuitRequested { get; private set; }

    public static void Start(LoopOptions options)
    {
        if (IsRunning)
            throw new InvalidOperationException("The engine runs already: call GameLoop.Stop first.");
        Options = options;
        IsQuitting = QuitRequested = false;
        Clock.Start(options.Headless || options.Offscreen);
        FramePace.Start();
        LoopContext.Open();
        Scenes.Open();
        IsRunning = true;
        foreach (var module in Modules.All)
            module.Start(options);
        StartHooks.Run(StartMoment.Earliest);
        StartHooks.Run(StartMoment.BeforeFirstScene);
    }

    [Callable]
    public static void Quit() => QuitRequested = true;

    /// <summary>One frame that lasts this many seconds.</summary>
    public static void Frame(float seconds)
    {
        Clock.BeginFrame(seconds);
        foreach (var module in Modules.All)
            module.Input();

        Ticks.Start();
        while (Clock.BeginFixedStep(out float frameDelta))
        {
            foreach (var module in Modules.All)
                module.BeforeFixedUpdate();
            Ticks.FixedUpdate();
            foreach (var module in Modules.All)
                module.FixedStep();
            Clock.EndFixedStep(frameDelta);
        }
        foreach (var module in Modules.All)
            module.AfterFixedSteps();

        Ticks.Start();
        Ticks.Update();
        Modules.Tweens.Update();
        Routines.Step(endOfFrame: false);
        Pause.Step();
        LoopContext.Current!.Run();

        foreach (var module in Modules.All)
            module.Animate();
        Ticks.Start();
        Ticks.LateUpdate();
        foreach (var module in Modules.All)
            module.Settle();
        if (FramePace.DrawsThisFrame)
        {
            foreach (var module in Modules.All)
                module.Draw();
        }

        Routines.Step(endOfFrame: true);
        Destructions.Run();
        Scenes.Step();
    }

    /// <summary>Tells every behaviour that the program ends, then destroys everything.</summary>
    public static void Stop()
    {
        if (!IsRunning)
            return;
        IsQuitting = true;
        foreach (var behaviour in Objects.All<Behaviour>(inactive: true))
        {
            try
            {
                behaviour.OnQuit();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, behaviour);
            }
        }
        Scenes.Close();
        Routines.Clear();
        Pause.Clear();
        Ticks.Clear();
        Destructions.Clear();
        ComponentIndex.Clear();
        MoveReports.Clear();
        foreach (var module in Modules.All.AsEnumerable().Reverse())
            module.Stop();
        LoopContext.CloseCurrent();
        IsRunning = false;
    }

    /// <summary>Drops every awaited task and every routine's wait: the game starts over inside a running engine.</summary>
    public static void DropTasks()
    {
        Pause.Clear();
        LoopContext.Open();
    }
}
