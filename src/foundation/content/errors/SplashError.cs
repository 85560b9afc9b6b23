/// <summary>The reason for a core reset. It decides what the reset screen says.</summary>
public enum SplashError
{
    NONE = 0,
    NO_INTERNET = 1,
    WRONG_VERSION = 2,
    OUT_OF_SPACE = 3,
    NO_CHARTS = 4,
    UPDATING = 5,
    ENGINE_VERSION = 6,
    UNENCRYPTED_CHART = 7,
    CHART_ERROR = 8,
    TIMEOUT = 9,
    SUSPENDED = 10,
    SUSPENDED_PERMANENT = 11,
    BUNDLE_INCOMPATIBLE = 12,
    RELOADALLCHARTS = 13,
    UNSUPPORTED_DEVICE = 14,
    SLOW_INTERNET = 15,
    FORCE_RESET = 16,
    TOKEN_EXPIRED = 17,
    LOST_SERVER_CONNECTION = 18,

    /// <summary>The server can't store anything.</summary>
    SERVER_OUT_OF_SPACE = 19,
}
