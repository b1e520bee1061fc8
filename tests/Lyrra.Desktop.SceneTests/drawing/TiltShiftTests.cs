using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Tests;
using Xunit;

namespace Lyrra.Desktop.Tests;

[Collection("Engine")]
public class TiltShiftTests
{
    /// <summary>Columns of black and white, one pixel wide: where the picture is blurred they are grey.</summary>
    [Theory]
    [InlineData(TiltShiftMode.TiltShiftMode, 0)]
    [InlineData(TiltShiftMode.IrisMode, 0)]
    [InlineData(TiltShiftMode.TiltShiftMode, 1)]
    public void Only_the_middle_stays_sharp(TiltShiftMode mode, int downsample) => WindowHost.Draw(320, 160, (engine, _) =>
    {
        var columns = new Picture(320, 160);
        for (int y = 0; y < 160; y++)
        {
            for (int x = 0; x < 320; x++) columns[x, y] = x % 2 == 0 ? new Colour32(0, 0, 0) : new Colour32(255, 255, 255);
        }

        RenderTarget picture = new(320, 160), destination = new(320, 160);
        picture.Copy(new Texture(columns));
        CVTiltShift blur = new SceneObject("camera").Add<CVTiltShift>();
        (blur.mode, blur.quality, blur.downsample, blur.maxBlurSize) = (mode, TiltShiftQuality.High, downsample, 40);
        blur.WhenPictureDrawn(picture, destination);

        Picture seen = destination.Read();
        Assert.Equal((0, 255), (seen[160, 80].R, seen[161, 80].R));
        Assert.Equal((0, 255), (seen[160, 118].R, seen[161, 118].R));
        Assert.InRange(seen[160, 2].R, 90, 165);
        bool isSharpAside = seen[10, 80].R == 0 && seen[11, 80].R == 255;
        Assert.Equal(mode == TiltShiftMode.TiltShiftMode, isSharpAside);
    });
}
