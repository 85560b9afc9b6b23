/*
 * Checks what built files name in other files, and reports each failure with the source and line
 * that hold the name. Check hands each reference to Problem, which returns a message, or null if
 * there is nothing to report. Problem narrows down step by step, from the file to the named part
 * to its type, so each test relies on the ones before it. CheckSounds compares sound names with
 * the events of all bank files.
 */
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Checks references between files: the other file must exist and hold an object of the type that the field asks for.</summary>
internal static class References
{
    internal static void Check(ContentIndex index, IReadOnlyDictionary<string, BuiltFile> files,
        IEnumerable<BuiltReference> references, Problems problems)
    {
        foreach (var reference in references)
        {
            if (Problem(index, files, reference) is { } message)
                problems.Add(new Problem(reference.source, reference.line, message));
        }
    }

    /// <summary>Reports sounds that no bank has. The game would stay silent, without a word in its log.</summary>
    internal static void CheckSounds(SourceTree tree, IEnumerable<BuiltName> sounds, Problems problems)
    {
        var known = tree.FilesWith(".bank").SelectMany(bank => SoundBankRecipe.EventPaths(XElement.Load(tree.FullPath(bank)))).ToHashSet();
        foreach (var sound in sounds.Where(sound => !known.Contains(sound.id)))
            problems.Add(new Problem(sound.source, sound.line, $"There is no sound \"{sound.id}\".{Hints.For(sound.id, known)}"));
    }

    private static string? Problem(ContentIndex index, IReadOnlyDictionary<string, BuiltFile> files, BuiltReference reference)
    {
        // Null if the type's name is not known; then only the existence of the file is checked.
        var asked = TypeRegistry.Find(reference.type);
        if (!files.TryGetValue(reference.path, out var target))
        {
            // The file exists but has errors of its own, which are reported there.
            if (index.Assets.ContainsKey(reference.path))
                return null;
            if (index.FindUnknownFile(reference.path) is { } unknown)
                return $"\"{unknown}\" can't be used. The builder reads {string.Join(' ', index.KnownExtensions)}.";
            // Only files that hold something of the asked type are suggested, so a hint doesn't
            // lead to the next error.
            var fitting = files.Values.Where(file => asked is null || file.exports.Exists(export => export.CanBe(asked))).Select(file => file.path);
            return $"There is no asset \"{reference.path}\".{Hints.For(reference.path, fitting)}";
        }
        if (reference.isListing || asked is null)
            return null;
        // Tested before the type, so that a mistyped part gets a hint on its name and not a
        // message about types.
        if (reference.name.Length > 0 && !target.exports.Exists(export => export.name == reference.name))
        {
            return $"\"{reference.path}\" has no part \"{reference.name}\"."
                + Hints.For(reference.name, target.exports.Select(export => export.name), "It has:");
        }
        // Without a name, one fitting export is enough. With a name, the same export must match
        // both name and type.
        if (target.exports.Exists(export => (reference.name.Length == 0 || export.name == reference.name) && export.CanBe(asked)))
            return null;
        if (asked.IsAssignableTo(typeof(Component)) && target.exports.Exists(export => export.parts.Count > 0))
            return $"The root of \"{reference.path}\" has no {asked.Name}.";
        string has = string.Join(", ", target.exports.Select(export => Describe(export.type)).Distinct());
        return $"\"{reference.path}\" holds {(has.Length > 0 ? has : "nothing")}, but a {asked.Name} is asked for.";

        static string Describe(string type) => type == typeof(SceneObject).FullName ? "a template" : TypeRegistry.Find(type)?.Name ?? type;
    }
}
