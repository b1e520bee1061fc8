namespace CV.Core;

/// <summary>A condition on tags, such as <c>red &amp;&amp; !blue</c>, for <see cref="TagCollection.Test"/>.</summary>
public class TagTest : StoredObject
{
    public static readonly StoredMembers<TagTest> Stored = new()
    {
        { "Expression", test => ref test._expression },
    };

    private Expression? _expression;

    public TagTest()
    {
    }

    public TagTest(Expression? expression_) => _expression = expression_;

    public Expression? Expression => _expression;

    protected override StoredMembers Members => Stored;

    public override string ToString() => $"tag_test({Expression?.Source})";
}
