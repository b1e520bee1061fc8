using System;

namespace CV.Auth;

/// <summary>The server doesn't accept the login.</summary>
public class CVAuthUnauthorizedException(string? message = null, Exception? cause = null) : Exception(message, cause);

/// <summary>The provider's user has no account yet.</summary>
public class CVAuthUnboundProviderException(string? message = null, Exception? cause = null) : Exception(message, cause);

/// <summary>The provider's user has another account already.</summary>
public class CVAuthExistingBindingException(string? message = null, Exception? cause = null) : Exception(message, cause);

/// <summary>The server answered with something that makes no sense, or with an error of its own.</summary>
public class CVAuthServerConnectionException(string? message = null, Exception? cause = null) : Exception(message, cause);

/// <summary>Raised for a provider that this device can't sign in with.</summary>
public class CVAuthProviderDisabledException(string? message = null, Exception? cause = null) : Exception(message, cause);

public class CVAuthInvalidActionException(string? message = null, Exception? cause = null) : Exception(message, cause);

public class CVAuthAlreadyInitializedSessionException(string? message = null, Exception? cause = null) : Exception(message, cause);

/// <summary>Raised when the identity to be bound belongs to another account already.</summary>
public class CVAuthConflictException(string? message = null, Exception? cause = null) : Exception(message, cause);

public class CVAuthInvalidLoginParametersException(string? message = null, Exception? cause = null) : Exception(message, cause);

public class CVAuthExpiredTokenException(string? message = null, Exception? cause = null) : Exception(message, cause);

/// <summary>The player hasn't confirmed the e-mail address yet.</summary>
public class CVAuthVerifyEmailException(string? message = null, Exception? cause = null) : Exception(message, cause);

/// <summary>Raised when there is no login to go on with, and none was asked for.</summary>
public class CVAuthUnableToAutoLoginException(string? message = null, Exception? cause = null) : Exception(message, cause);

/// <summary>The player was anonymous at the provider, and isn't any more: the new login takes the old one's place.</summary>
public class CVAuthUpgradeFromAnonymousException(CVProviderAuthData authData) : Exception
{
    public CVProviderAuthData AuthData { get; } = authData;
}

public class CVAuthRequiresRestartException : Exception;
