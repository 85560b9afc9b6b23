using System.Text;

namespace Tamsel.Builder;

/// <summary>Imports animation clips that are written as text. Each clip is an asset, such as "path#walk".</summary>
internal sealed class ClipImporter : Importer
{
    public override IReadOnlyList<string> Extensions => [".clips"];

    public override void Import(ImportFile file)
    {
        foreach (var clip in ClipText.Read(file.ReadText(), (line, message) => throw file.Fail(message, line),
            OpenJoints, name => Encoding.UTF8.GetString(file.ReadBeside(name))))
            file.Add(clip, clip.Name);

        IReadOnlyList<ModelJoint> OpenJoints(string model) => ModelRecipe.JointsOf(ModelImporter.Parse(file.ReadBeside(model)));
    }
}
