using System.Collections.Generic;
using Stage;

namespace CV.Hub.Core.Managers.PlayerLevel;

/// <summary>The table as it is authored, the lowest level first.</summary>
public class PlayerLevelScriptableObject : DataAsset
{
    public List<ChapterCompleteExperience> ChapterCompleteExperienceList = [];
    public List<PlayerLevel> PlayerLevelList = [];
}
