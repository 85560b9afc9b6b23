namespace Tamsel.Server;

/// <summary>A developer who uses the authoring tool.</summary>
/// <param name="Name">The e-mail address: colleagues must recognise each other.</param>
/// <param name="Session">Tells apart the tools that one person has open.</param>
internal sealed record Author(string Name, string Session);

/// <summary>Says who may change definitions: all developers who aren't suspended.</summary>
[ServerPart]
internal sealed class Authors(Tokens tokens, Accounts accounts, Settings settings)
{
    /// <summary>The developer to whom a token belongs. Null if the token has ended, or the account is no developer's any more.</summary>
    public Author? Find(string token) => token.Length > 0 && accounts.ByUuid(tokens.AccountOf(TokenKind.Authoring, token)) is { } account
        && MayChange(account) ? new Author(account.Email, Tokens.Hash(token)) : null;

    public bool MayChange(Account account) => !account.IsSuspended && settings.IsDeveloper(account.Email);
}
