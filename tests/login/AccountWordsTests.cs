/*
 * Compares the JSON written for a registration, and the words read and written for the voice chat
 * privacy, with fixed texts, without starting a game or a server.
 */
using Tamsel.Engine;
using Gender = RegisterAccountInfo.Gender;
using PrivacyLevel = PrivacySetting.PrivacyLevel;

namespace Tamsel.Login.Tests;

/// <summary>The texts that the account services read and write.</summary>
public class AccountWordsTests
{
    [Theory]
    [InlineData(-1, Gender.None, "", """gender":"","country_code":"US","birthday":"","marketing_opt_in":false,"otp":"","user_agent":"google"}""")]
    [InlineData(4, Gender.Female, "123",
        """gender":"female","country_code":"US","birthday":"2004-04-04","marketing_opt_in":false,"otp":"123","user_agent":"google"}""")]
    public void A_registration(int birthday, Gender gender, string code, string end)
    {
        // A negative birthday stands for none: year, month and day are all -1, and the JSON has an
        // empty text. With 4 they are 2004, 4 and 4, which gives 2004-04-04.
        var info = new RegisterAccountInfo
        {
            display_name = "ä/b", email = "a@b.cd", password = "%\"", birthdayYear = birthday < 0 ? birthday : 2000 + birthday,
            birthdayMonth = birthday,
            birthdayDay = birthday, gender = gender, emailVerificationCode = code,
        };
        // A raw string can't end in a quote here, so the one that opens "gender" is added
        // separately. The display name is percent-encoded, the password only escaped for JSON.
        Assert.Equal("""{"username":"a@b.cd","password":"%\"","display_name":"%C3%A4%2Fb","language":"en",""" + "\"" + end,
            FieldJson.Write(new RegisterUserParams(info)));
    }

    [Theory]
    [InlineData("Everybody I follow", PrivacyLevel.Everyone, "everybody")]
    [InlineData("FOLLOWING", PrivacyLevel.FollowsOnly, "following")]
    [InlineData("", PrivacyLevel.NoOne, "nobody")]
    public void The_privacy_of_the_voice_chat_is_read_and_written(string read, PrivacyLevel level, string written)
    {
        Assert.Equal(level, UserProfilePrivacyResponse.GetPrivacySetting(read));
        Assert.Equal(written, UserProfilePrivacyInfo.SetPrivacy(level).voice_chat);
    }
}
