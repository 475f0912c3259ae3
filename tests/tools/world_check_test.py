"""The checker of the sample world names what a hand can spoil in it."""

import os
import re
import shutil
import subprocess
import tempfile
import unittest
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
CHECK_WORLD = os.environ.get("CHECK_WORLD", ROOT / "build/dev/sample/check/check-world")


class WorldCheckTest(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.world = Path(folder.name)
        (self.world / "sample").mkdir()
        for name in ("build", "content", "game", "sample/art", "sample/assets", "sample/check", "sample/music"):
            (self.world / name).symlink_to(ROOT / name)
        for name in ("sample/stories", "sample/tables"):
            shutil.copytree(ROOT / name, self.world / name)

    def check(self, slips):
        """Each is a file, what is right, what stands there instead, and what the checker shall say."""
        for file, right, wrong, _ in slips:
            path = self.world / "sample" / file
            text = path.read_text()
            self.assertIn(right, text, "the world has changed: choose another place for this slip")
            path.write_text(text.replace(right, wrong, 1))
        told = subprocess.run([CHECK_WORLD], cwd=self.world, capture_output=True, text=True).stdout
        for file, _, wrong, message in slips:
            with self.subTest(wrong):
                self.assertRegex(told, rf"{file}:\d+: .*{re.escape(message)}")
        return told.splitlines()

    def test_names_all_slips(self):
        self.check((
            ("tables/csv/mission.csv", ",5,0,,,0,Skill", ",5x,0,,,0,Skill", "5x"),
            ("tables/csv/mission.csv", ",5,0,,,0,Skill", ",5,0,,0,Skill", "36 fields"),
            ("tables/csv/mission.csv", "\n10000012,", "\n10000011,", "a key that an earlier line has"),
            ("tables/csv/mission.csv", "\n10000013,", "\n" + "," * 36 + "\n10000013,", "the line has commas only"),
            ("tables/csv/mission.csv", "D+17 05:00", "D+17 5:00", "D+17 5:00 is no date"),
            ("tables/csv/mission.csv", ",Card:bloom,", ",Card:blossom,", "Card:blossom"),
            ("tables/csv/mission.csv", ",DAILY,", ",Daily,", "Daily"),
            ("tables/csv/mission_reward.csv", ",2001,2,", ",2001,,", "no item_qty"),
            ("tables/csv/skill_road_10000.csv", "\n12,11,", "\n11,11,", "a key that an earlier line has"),
            ("tables/csv/event_schedule.csv", ",D+26 05:00", ",D+2 05:00", "event_end is before event_start"),
            ("tables/csv/mypage_banner.csv", "D+21 04:59:59", "D+21 4:59:59", "D+21 4:59:59 is no date"),
            ("tables/csv/gacha_drop.csv", ",11000,2,", ",11000,3,", "rarity is 2"),
            ("tables/csv/mypage_banner.csv", "banner_0002", "banner_0020", "there is no"),
            ("tables/csv/main_quest.csv", "夜場,3,", "夜場,5,", "no build/media/sample/assets/5_01_quest_bg.png"),
            ("stories/main-5000.txt", '<曲再生 音量="70" フェード時間="20">車廠的下午</曲再生>',
             "一。▼二。▼三。▼四。▼五。■\n<サブイベントジャンプ>main_5000</サブイベントジャンプ>", "the 5th line without"),
            ("stories/main-7000.txt", "還差一拍。▼", "還差\n一拍。\n還差一拍。▼", "no room for a third line"),
            ("stories/main-7000.txt", "還差一拍。▼", "還差一拍。" * 9 + "▼", "too long for the window"),
            ("stories/main-8000.txt", "傍晚 -->", "傍晚 --", "the comment has no end"),
            ("stories/main-8000.txt", '音量="70"', "音量=70", "with both quotes"),
            ("stories/walk-1.txt", "舞台==0", "舞台=0", "compares nothing"),
            ("stories/walk-1.txt", "對象==丁亮", "對象==丁量", "丁量"),
            ("stories/concert-901.txt", '<場合 値="丁亮">', '<場合 値="丁量">', "丁量"),
            ("stories/concert-1.txt", "演奏・小路", "演奏・小鹿", "演奏・小鹿"),
        ))

    def test_lets_pass_what_the_game_plays(self):
        story = self.world / "sample/stories/main-8000.txt"
        text = re.sub("<.*(蟲鳴|慢慢走)</.*", "", story.read_text())
        calls = "<サブイベント呼び出し>main_8000_5</サブイベント呼び出し>"
        self.assertIn(calls, text)
        story.write_text(text.replace(calls, """<ループ音全停止/>
<曲再生>下一站</曲再生>
<ボックス 可否選択モード="ダイレクト" 可否選択結果="答">走嗎？▼</ボックス>
<条件実行>
<条件><調査>答==1</調査></条件>
<条件><調査>答!=小路</調査></条件>
<条件><調査>2>=乱数(1,2)</調査></条件>
<サブイベントジャンプ>main_8000_5</サブイベントジャンプ>
</条件実行>
<条件実行>
<条件><調査>答==0</調査></条件>
<曲停止/>
<サブイベント終了/>
</条件実行>
<話者>小路</話者>
<値>主人公呼び名()</値>，<用語>詞・顫音</用語>""" + "走" * 33 + """。▼
一。▼二。▼三。▼四。■
<曲停止/>
<!--安靜-->
一。▼二。▼三。▼四。▼五。■"""))
        self.assertEqual(self.check(())[-1], "0 mistakes")

    def test_does_not_bury_a_slip(self):
        words = self.world / "sample/tables/story_csv_script_define.csv"
        words.write_text(words.read_text().replace("小路・微笑,", "小路・大笑,"))
        told = self.check((
            ("stories/main-8000.txt", "不說話了 -->", "不說話了 --", "the comment has no end"),
            ("stories/main-9000.txt", "</話者>", "", "has no end"),
            ("tables/csv/item.csv", "\n2002,", "\n2001,", "a key that an earlier line has"),
        ))
        self.assertLess(len(told), 10, told)

    def test_names_what_makes_a_table_useless(self):
        table = "tables/story_csv_story_sub_event_data.csv"
        self.check([(table, "\n1000002000,", "\n1000001000,", "a key that an earlier line has")])


if __name__ == "__main__":
    unittest.main()
