import { wordsOf } from '#common/core/words.ts'

// What people ask about, by the beginnings of the words that say it, in each language. A question is understood if it says
// nothing else: "Tell Maya I'm running late" is none about what is late.

const topics = {
  overdue: 'overdue late behind delayed past عقب دیرکرد گذشته gecik',
  meetings: 'meeting جلسه قرار toplanti',
  week: 'week هفته hafta',
  today: 'today priorit attention urgent امروز اولویت توجه bugun oncelik dikkat',
  own: 'task todo work plate involve assigned deadline due کار تسک وظیفه سررسید موعد مربوط gorev isler ilgilendir',
}
export type Topic = keyof typeof topics

/** Short words stand for themselves alone. */
const others =
  'what whats which how many when show list give prepare summarize summary need have has is are s do does did i me my mine we our on for the a any there to be of and this in with it all open get got up coming next scheduled ' +
  'چیکار چه چی چیست چیه چیا کدام کدوم چند هست است دارم داریم دارد داره من ما را رو به از برای نیاز آماده کن خلاصه چیزهایی لیست نشان نشون بده این همه افتاده ها های هایی می باید بکنم انجام بدهم بدم و در تا ام م باز بعدی ' +
  'ne neler hangi kac var mi mu benim bana beni icin ozet hazirla goster listele yapmaliyim yapacagim gerek olan bu su acik tum bir sonraki'

const lists = Object.entries({ ...topics, others }).map(([name, words]) => ({ name, stems: wordsOf(words) }))
const isSaid = (word: string, stem: string) => word === stem || (stem.length > 2 && word.startsWith(stem))

/** What a question is about, or nothing if it says more than that. */
export function readQuestion(text: string): Set<Topic> | undefined {
  const found = wordsOf(text).map(word => lists.find(({ stems }) => stems.some(stem => isSaid(word, stem)))?.name)
  if (found.includes(undefined)) return
  return new Set(found.filter((name): name is Topic => !!name && name !== 'others'))
}
