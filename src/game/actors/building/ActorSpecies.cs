/// <summary>Finds the class of a creature, such as foxes, and loads what all of that class share.</summary>
internal sealed class ActorSpecies(ActorBase actor)
{
    private ActorClassDefComponent? _substitute;
    private ActorBaseDataObjectNoSO? _data;

    /// <summary>The class of the creature. A default class replaces one that has no definition.</summary>
    internal ActorClassDefComponent? Def => _substitute ?? actor.Info?.ClassDefComponent;

    /// <summary>Whether a default class replaces the one of the look.</summary>
    internal bool IsSubstitute => _substitute is not null;

    /// <summary>The look with which creatures of this class begin.</summary>
    internal ActorInfo? FirstLook => Def?.GetComponent<ActorInfoDefComponent>()?.serializedActorInfo;

    /// <summary>The animations and sounds of the class. Null until they have been loaded.</summary>
    internal ActorBaseDataObjectNoSO? Data => _data.OrNull();

    internal void Find()
    {
        _substitute = null;
        if (actor.Info is not { ClassDefComponent: null } info)
            return;
        _substitute = BaseDef.GetDefComponent<ActorClassDefComponent>(CraftableItemDefDefines.CLASS00_REDFOX, true);
        actor.LogError($"The look has the class \"{info.actorClassDefID}\", which has no definition. It is shown as {_substitute?.defName}.");
    }

    internal IEnumerator Load()
    {
        _data.OrNull()?.SceneObject.Destroy();
        _data = null;
        if (Def is not { } classDef)
            yield break;
        var priority = actor.IsLocal || actor.IsCustomizerAvatar || actor.IsNPCAvatar ? BundlePriority.High : BundlePriority.Normal;
        yield return actor.SceneObject.InstantiateBundledAssetAndWait<SceneObject>(classDef.DataBundleID, actor.Transform, true, SetData,
            actor.MeshQuality.QualityLevel, priority);
        if (_data.Exists() && _data.audioActor.Exists() && !actor.IsDead)
            TamselAudioManager.instance.OrFail().LoadAudioActor(_data.audioActor, actor.SceneObject);

        void SetData(SceneObject data)
        {
            data.Name = "ActorData";
            _data = data.Get<ActorBaseDataObjectNoSO>();
        }
    }

    /// <summary>Leaves the data to the old body, which still moves by it.</summary>
    internal SceneObject? LetGo()
    {
        var data = _data.OrNull()?.SceneObject;
        _data = null;
        return data;
    }
}
