namespace CV.Core.SaveService;

/// <summary>How an operation on a slot ended. Below 1000 is success. The numbers are those of the publisher's cloud saves.</summary>
public enum StatusCode
{
    Ok = 0,
    SlotConflict = 1,
    ErrorUnknown = 1000,
    ErrorUnknownSlotId = 1001,
    ErrorSlotLimitExceeded = 1002,
    ErrorNetwork = 1003,
    ErrorPlatformNotInitialized = 1004,
    ErrorUserProfileNotSelected = 1005,
    ErrorInterruptedByProfileSwitch = 1006,
    ErrorSizeLimitExceeded = 1007,
    ErrorIO = 1008,
    ErrorInternal = 1009,
    ErrorValidation = 1010,
    ErrorNotInThisList = 9999,
}
