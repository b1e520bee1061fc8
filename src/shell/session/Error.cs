using CV.Server;

namespace CV.Praxel;

/// <summary>The error that kept the program from starting.</summary>
/// <param name="Method">The step that failed.</param>
/// <param name="Type">The kind of failure, if a request has failed.</param>
public record Error(string? Message, string Method, Response.ErrorType Type = Response.ErrorType.None)
{
    public Error(Response response, string method) : this(response.ErrorMessage, method, response.Error)
    {
    }
}
