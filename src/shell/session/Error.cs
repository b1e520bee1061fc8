using CV.Server;

namespace CV.Praxel;

/// <summary>The error that kept the program from starting.</summary>
/// <param name="Method">The step that failed.</param>
/// <param name="Type">The kind of failure, if a request has failed.</param>
public record Error(string? Message, string Method, Response.ErrorType Type = Response.ErrorType.None)
{
    public Error(Response response_, string method_) : this(response_.ErrorMessage, method_, response_.Error)
    {
    }
}
