namespace Tamsel.Engine;

/// <summary>Starts the engine, runs frames in a fixed order of steps, and ends the engine. A process runs one engine at a time.</summary>
public static class GameLoop
{
    public static bool IsRunning { get; private set; }
    public static bool IsQuitting { get; private set; }
    public static LoopOptions Options { get; private set; } = new();

    /// <summary>Set by <see cref="Quit"/>. The current frame is still completed; then the caller of <see cref="Frame"/> stops the engine.</summary>
    public static bool QuitRequested { get; private set; }

    public static void Start(LoopOptions options)
    {
        if (IsRunning)
            throw new InvalidOperationException("The engine is running already: call GameLoop.Stop first.");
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

    /// <summary>
    /// Asked when the player closes the program's window, by its button or by a key of the system. If false, the game goes on, and may ask the
    /// player first.
    /// </summary>
    public static Func<bool>? MayClose { get; set; }

    /// <summary>Quits, unless the game wants to ask the player first.</summary>
    public static void Close()
    {
        if (MayClose?.Invoke() != false)
            Quit();
    }

    /// <summary>Runs one frame and advances time by this many seconds.</summary>
    public static void Frame(float seconds)
    {
        Clock.BeginFrame(seconds);
        Each(static module => module.Input());

        Ticks.Start();
        while (Clock.BeginFixedStep(out float frameDelta))
        {
            Each(static module => module.BeforeFixedUpdate());
            Ticks.FixedUpdate();
            Each(static module => module.FixedStep());
            Clock.EndFixedStep(frameDelta);
            Ticks.Start(); // a slow frame has several physics steps, and none may come before the start of a new behaviour
        }
        Each(static module => module.AfterFixedSteps());

        Ticks.Start();
        Ticks.Update();
        Modules.Tweens.Update();
        Routines.Step(endOfFrame: false);
        Pause.Step();
        LoopContext.Current!.Run();

        Each(static module => module.Animate());
        Ticks.Start();
        Ticks.LateUpdate();
        Each(static module => module.Settle());
        if (FramePace.DrawsThisFrame)
            Each(static module => module.Draw());
        else
            Draw.EndFrame(); // or the meshes for single frames would pile up while the window is minimised

        Routines.Step(endOfFrame: true);
        Destructions.Run();
        Scenes.Step();
    }

    /// <summary>Runs one step of the frame in all modules. If it fails in one of them, the others and the rest of the frame still run.</summary>
    private static void Each(Action<Module> step)
    {
        foreach (var module in Modules.All)
        {
            try
            {
                step(module);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }

    /// <summary>Calls <see cref="Behaviour.OnQuit"/> on every behaviour, then destroys everything.</summary>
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
        {
            try
            {
                module.Stop();
            }
            catch (Exception exception)
            {
                // The other modules must still stop: the last one saves the player's settings.
                Log.Exception(exception);
            }
        }
        LoopContext.CloseCurrent();
        IsRunning = false;
    }

    /// <summary>Abandons all asynchronous methods that are waiting: none of them continues. For restarting the game in a running engine.</summary>
    public static void DropTasks()
    {
        Pause.Clear();
        LoopContext.Open();
    }
}
