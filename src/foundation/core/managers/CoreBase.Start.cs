using System.Reflection;

// Starts and ends the managers of an app root.
public abstract partial class CoreBase<T>
{
    /// <summary>Starts all managers that are not running yet, one after another. Each waits until the one before it is ready.</summary>
    public IEnumerator InitializeManagers()
    {
        bool wasLoaded = _loaded;
        _loaded = false;
        currentSplashProgressNumber = 0;
        currentSplashProgressName = "";
        var initedManagers = new List<ManagerBase>();

        foreach (var slot in ManagerFields)
        {
            if (slot.GetValue(this) is not ManagerBase manager || !manager.Exists())
                continue;
            currentSplashProgressName = manager.Name;
            currentSplashProgressNumber++;
            if (manager.initedByCore || !TryBegin(slot, ref manager))
                continue;
            if (manager.HasInitRoutine())
            {
                var routine = StartRoutine(Call(manager.InitRoutine));
                yield return routine;
                if (ReportIfFailed(manager, routine))
                    continue;
            }
            manager.loaded = true;
            initedManagers.Add(manager);
        }

        foreach (var manager in initedManagers)
        {
            if (!manager.Exists() || !manager.HasFinishRoutine())
                continue;
            CoreMessageManager.SendMessage(CoreEventID.OnCoreFinishManager, new CoreFinishManagerMessage { Name = manager.Name });
            var routine = StartRoutine(Call(manager.FinishRoutine));
            yield return routine;
            ReportIfFailed(manager, routine);
        }

        _loaded = true;
        if (wasLoaded)
            yield break;
        CoreMessageManager.SendMessage(CoreEventID.CoreLoaded);
        OnManagersInitialized();
    }

    /// <summary>
    /// Creates the manager from its template and initialises it. A manager that fails is left out and gets no frame updates,
    /// so that the managers after it still start.
    /// </summary>
    private bool TryBegin(FieldInfo slot, ref ManagerBase manager)
    {
        try
        {
            if (!manager.sceneManager)
            {
                manager = manager.Copy(SceneObject, active: true);
                manager.Name = manager.GetTypeCached().FullName!;
                slot.SetValue(this, manager);
            }
            manager.initedByCore = true;
            manager.InitInternal();
            manager.Init();
            return true;
        }
        catch (Exception exception)
        {
            ReportFailure(manager, exception);
            return false;
        }
    }

    /// <summary>Calls the method inside the started routine: exceptions from the call itself then count as the routine's failure.</summary>
    private static IEnumerator Call(Func<IEnumerator> routine)
    {
        yield return routine();
    }

    private static bool ReportIfFailed(ManagerBase manager, Routine routine)
    {
        if (routine.Failure is null)
            return false;
        ReportFailure(manager, null);
        return true;
    }

    private static void ReportFailure(ManagerBase manager, Exception? exception)
    {
        LogError($"{manager.GetType().Name} failed to initialise and stays out");
        if (exception is not null)
            Dbg.LogException(exception, manager);
    }

    /// <summary>Ends all managers, in the order of their start.</summary>
    public void DeinitManagers()
    {
        foreach (var manager in GetManagerList())
        {
            try
            {
                manager.DeinitInternal();
            }
            catch (Exception exception)
            {
                LogError($"{manager.GetType().Name} failed to end");
                Dbg.LogException(exception, manager);
            }
        }
    }
}
