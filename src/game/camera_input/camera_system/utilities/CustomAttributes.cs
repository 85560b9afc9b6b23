/*
 * Holds settings that are written on a field or class as attribute arguments and can be read back
 * through reflection. The field attributes share the base FieldNoteAttribute, which limits where
 * they may stand, while the icon attribute is separate and goes on classes. Constructors store
 * their arguments without checking them. Helpbox and RangeTupleAttribute offer a check, IsValid or
 * AllArgsValid, which a reader has to call itself.
 */
using System.Text.RegularExpressions;

// Attributes for fields that a scene editor would read. The game ignores them.
namespace Ardmoth.CustomAttributes
{
    /// <summary>
    /// Derived attributes inherit this AttributeUsage, so the compiler rejects them on anything but
    /// a field. One meant for another target would need its own AttributeUsage.
    /// </summary>
    [NotYetUsed("For a scene editor.")]
    [AttributeUsage(AttributeTargets.Field)]
    public abstract class FieldNoteAttribute : Attribute;

    [NotYetUsed("For a scene editor.")]
    public class AboveAttribute(float min) : FieldNoteAttribute
    {
        public readonly float Min = min;
    }

    [NotYetUsed("For a scene editor.")]
    public class BelowAttribute(float max) : FieldNoteAttribute
    {
        public readonly float Max = max;
    }

    [NotYetUsed("For a scene editor.")]
    public class NonNegativeAttribute : FieldNoteAttribute;

    [NotYetUsed("For a scene editor.")]
    public class BitmaskAttribute : FieldNoteAttribute;

    [NotYetUsed("For a scene editor.")]
    public class CopyableAttribute : FieldNoteAttribute;

    [NotYetUsed("For a scene editor.")]
    public class ButtonAttribute(string buttonText = "", string buttonLabel = "") : FieldNoteAttribute
    {
        public readonly string ButtonText = buttonText, ButtonLabel = buttonLabel;
    }

    [NotYetUsed("For a scene editor.")]
    public class CopySerializedPropertyAttribute(string sourcePropertyPath, string targetPropertyPath) : FieldNoteAttribute
    {
        public readonly string SourcePropertyPath = sourcePropertyPath, TargetPropertyPath = targetPropertyPath;
    }

    public enum MessageType { Info = 0, Warning = 1, Error = 2 }

    [NotYetUsed("For a scene editor.")]
    public class Helpbox(MessageType messageType, string message) : FieldNoteAttribute, IValidates
    {
        public readonly MessageType MessageType = messageType;
        public readonly string Message = message;

        /// <summary>
        /// A null or empty message makes the box invalid; the message type plays no part.
        /// </summary>
        public bool IsValid() => !string.IsNullOrEmpty(Message);
    }

    public enum PathType { Folder = 0, File = 1 }

    [NotYetUsed("For a scene editor.")]
    public class PathAttribute : FieldNoteAttribute
    {
        /// <summary>
        /// The initial values here and on the next field matter, because each constructor sets only
        /// one of the two.
        /// </summary>
        public readonly PathType PathType = PathType.File;
        public readonly string FileExtension = "";
        public readonly bool RelativeToAssetsFolder;

        /// <summary>
        /// Leaves PathType at File, so giving an extension implies a file path.
        /// </summary>
        public PathAttribute(string fileExtension, bool relativeToAssetsFolder) =>
            (FileExtension, RelativeToAssetsFolder) = (fileExtension, relativeToAssetsFolder);
        /// <summary>
        /// Leaves FileExtension at its initial value, even when pathType is File.
        /// </summary>
        public PathAttribute(PathType pathType, bool relativeToAssetsFolder) =>
            (PathType, RelativeToAssetsFolder) = (pathType, relativeToAssetsFolder);
    }

    [NotYetUsed("For a scene editor.")]
    public class RangeTupleAttribute(float min, float max, bool constrainToIntegralValues) : FieldNoteAttribute
    {
        public readonly float Min = min, Max = max;
        public readonly bool ConstrainToIntegralValues = constrainToIntegralValues;

        /// <summary>
        /// The comparison is strict: 0 and 1 pass, but 1 and 1 or 2 and 1 fail. A NaN bound fails
        /// as well.
        /// </summary>
        public bool AllArgsValid => Min < Max;
    }

    public enum RegexInputMode { Force = 0, DisplayInvalid = 1 }

    /// <summary>
    /// The pattern is kept as text and not parsed here, so a malformed one only shows when a reader
    /// builds a Regex from it. The options have to be passed along at that point.
    /// </summary>
    [NotYetUsed("For a scene editor.")]
    public class RegexAttribute(string pattern = "", RegexInputMode inputMode = RegexInputMode.Force,
        RegexOptions matchOptions = RegexOptions.None) : FieldNoteAttribute
    {
        public readonly string Pattern = pattern;
        public readonly RegexInputMode InputMode = inputMode;
        public readonly RegexOptions MatchOptions = matchOptions;
    }

    public enum EditWhen { Always = 0, OnlyWhilePlaying = 1, OnlyWhileEditing = 2 }

    [NotYetUsed("For a scene editor.")]
    public class UneditableAttribute(EditWhen effectiveWhen = EditWhen.Always) : FieldNoteAttribute
    {
        public readonly EditWhen EffectiveWhen = effectiveWhen;
    }
}

namespace Ardmoth
{
    /// <summary>The icon of a class in the object list of a scene editor.</summary>
    [NotYetUsed("For a scene editor.")]
    [AttributeUsage(AttributeTargets.Class)]
    public class RenderHierarchyIconAttribute(string iconAssetPath) : Attribute
    {
        public readonly string _iconAssetPath = iconAssetPath;
    }
}
