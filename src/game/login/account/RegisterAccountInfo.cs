/// <summary>The data that a new player has entered.</summary>
public class RegisterAccountInfo
{
    public enum Gender { Female = 0, Male = 1, None = 2 }

    public string display_name = "";

    /// <summary>The address with which the player logs in.</summary>
    public string email = "";
    public string password = "";
    public int birthdayMonth = -1;
    public int birthdayDay = -1;

    /// <summary>Values below 1 mean that there is no birthday.</summary>
    public int birthdayYear = -1;
    public Gender gender = Gender.None;
    public bool marketingOptIn;

    /// <summary>The code from the e-mail that the service has sent.</summary>
    public string emailVerificationCode = "";
}

/// <summary>The same data in the format of the user service.</summary>
public class RegisterUserParams
{
    public string username;
    public string password;
    public string display_name;
    public string language = "en";
    public string? gender;
    public string country_code = "US";
    public string? birthday;
    public bool marketing_opt_in;
    public string? otp;
    public string user_agent = "google";

    public RegisterUserParams() : this(new RegisterAccountInfo()) { }

    public RegisterUserParams(RegisterAccountInfo info)
    {
        (username, password, marketing_opt_in) = (info.email, info.password, info.marketingOptIn);
        display_name = Uri.EscapeDataString(info.display_name);
        if (info.gender != RegisterAccountInfo.Gender.None)
            gender = $"{info.gender}".ToLowerInvariant();
        if (info.birthdayYear >= 1)
            birthday = $"{info.birthdayYear:0000}-{info.birthdayMonth:00}-{info.birthdayDay:00}";
        if (info.emailVerificationCode.Length > 0)
            otp = info.emailVerificationCode;
    }
}
