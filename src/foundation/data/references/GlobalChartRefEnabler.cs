/// <summary>Switches objects on or off depending on a global value. Checked once, when the level starts.</summary>
public class GlobalChartRefEnabler : ManagedBehaviour
{
    /// <summary>
    /// Selects which pair of fields in an Argument is read. A value added here needs its own pair
    /// and a case in Argument.Holds; without the case the condition is false.
    /// </summary>
    public enum EDataType { BOOL = 0, FLOAT = 1, STRING = 2, INT = 3 }

    /// <summary>How the global value (left) is compared with the value given here (right).</summary>
    public enum EComparisons { EQUAL = 0, NOTEQUAL = 1, GREATERTHAN = 2, GREATERTHANOREQUALTO = 3, LESSERTHAN = 4, LESSERTHANOREQUALTO = 5 }

    public enum EAndOr { AND = 0, OR = 1 }

    [Authored]
    public class Argument
    {
        public EDataType dataType;
        public EComparisons boolCompare;
        public bool boolToCheck;
        public EComparisons floatCompare;
        public float floatToCheck;
        public EComparisons stringCompare;
        public string stringToCheck = "";
        public EComparisons intCompare;
        public int intToCheck;

        /// <summary>
        /// A missing global makes the condition false, even for NOTEQUAL. Only the pair that
        /// belongs to dataType counts; the other pairs are ignored.
        /// </summary>
        internal bool Holds(GlobalDefComponent? global) => global is not null && dataType switch
        {
            EDataType.BOOL => AreEqual(boolCompare, global.boolValue == boolToCheck),
            EDataType.STRING => AreEqual(stringCompare, global.stringValue == stringToCheck),
            EDataType.FLOAT => Compare(floatCompare, global.floatValue.CompareTo(floatToCheck)),
            EDataType.INT => Compare(intCompare, global.intValue.CompareTo(intToCheck)),
            _ => false,
        };

        /// <summary>
        /// Bools and strings know only equality here, so an ordering such as GREATERTHAN gives
        /// false whatever the values are.
        /// </summary>
        private static bool AreEqual(EComparisons comparison, bool equal) => comparison switch
        {
            EComparisons.EQUAL => equal,
            EComparisons.NOTEQUAL => !equal,
            _ => false,
        };

        /// <summary>
        /// Uses the sign of CompareTo, with the global on the left: a global of 5 against 3 gives
        /// 1, so GREATERTHAN holds and LESSERTHAN doesn't. Floats are compared without a tolerance.
        /// </summary>
        private static bool Compare(EComparisons comparison, int order) => comparison switch
        {
            EComparisons.EQUAL => order == 0,
            EComparisons.NOTEQUAL => order != 0,
            EComparisons.GREATERTHAN => order > 0,
            EComparisons.GREATERTHANOREQUALTO => order >= 0,
            EComparisons.LESSERTHAN => order < 0,
            EComparisons.LESSERTHANOREQUALTO => order <= 0,
            _ => false,
        };
    }

    [Authored] private GlobalChartRef _globalChartRef = new();
    [Authored] private Argument[]? _arguments;
    [Authored] private EAndOr _andOr;
    public SceneObject?[] enabledOnAvailable = [];
    public SceneObject?[] enabledOnUnAvailable = [];

    /// <summary>
    /// Null arguments give false in both modes. An empty array gives true for AND but false for OR,
    /// because TrueForAll accepts an empty array and Exists finds nothing in it.
    /// </summary>
    private bool Holds => _arguments is not null && _andOr switch
    {
        EAndOr.AND => Array.TrueForAll(_arguments, argument => argument.Holds(_globalChartRef.globalDef)),
        EAndOr.OR => Array.Exists(_arguments, argument => argument.Holds(_globalChartRef.globalDef)),
        _ => false,
    };

    protected override void MStart()
    {
        base.MStart();
        // Evaluated once, so that both lists follow the same result.
        bool holds = Holds;
        foreach (var target in enabledOnAvailable)
            CoreSharedUtils.SetActive(target, holds);
        // Runs second, so an object in both lists ends up in the state set here.
        foreach (var target in enabledOnUnAvailable)
            CoreSharedUtils.SetActive(target, !holds);
    }
}
