/** Spread it into `pickLanguageText`. */
type Text = readonly [english: string, persian: string, turkish: string]

/** How a list opens for whoever has not chosen a view there. */
export type TemplateView = 'list' | 'board' | 'table' | 'gantt'

/**
 * The material for one list, which `listTemplate` turns into six tasks: the two given here, then
 * the four `steps` of the kind of work. Titles, descriptions and examples are matched by position,
 * and the examples come from the six rows of `pace`, so a third task here would leave the last one
 * without an example. A task without its second text gets the general `outcome` text as its
 * description in the list: "Fix the cause and add a test" reads "Record the outcome and the next
 * step for the team." The `aliases` are handed on as they stand, in whichever language the list is
 * built.
 */
interface StarterList {
  name: Text
  /** The second task says what it is about only in the first list. */
  tasks: readonly [first: readonly [title: Text, about: Text], second: readonly [title: Text, about?: Text]]
  /**
   * Leave it out to take the view of the kind of work, which `listTemplate` fills in as the
   * default while it takes the list apart. In `software`, "Bug fixes" opens as a board because it
   * says so here, while "Product backlog" and "Releases" say nothing and get `list` from the
   * entry. It changes this list alone, not the two beside it.
   */
  view?: TemplateView
  /** Other words by which people look for it. */
  aliases?: string[]
}

/** A kind of work, with what a team begins it with. All other templates are made of these. */
export interface OnboardingTemplate {
  /**
   * Must differ from entry to entry, since `chosenContent` takes the first workspace with a
   * matching id and fails with a TypeError if there is none; renaming one therefore breaks any
   * choice that still holds the old id. Other ids are derived from it. The lists of `software`
   * become `software`, `software-1` and `software-2`, and its tasks `software-0` and `software-1`.
   * So the same id can stand for a list and for a task, and a lookup has to know the kind too. An
   * entry that was itself called `software-1` would clash with a derived id.
   */
  id: string
  /**
   * Goes unchanged into the workspace and the space made from this entry. Its lists, tasks and
   * event are built without an icon, so code that shows those has to cope with `undefined`. The
   * type is a plain string, which means that the compiler accepts a misspelt name here.
   */
  icon: string
  /**
   * Travels with the icon, to the workspace and the space only. It does not identify a kind of
   * work: `software` and `social` have the same colour, and so do `projects` and `startup`. Use
   * `id` wherever entries have to be told apart.
   */
  color: string
  /**
   * Plays two parts, depending on the kind that is asked for. It is the name of a workspace or a
   * space, but the `group` of a list, a task or an event, whose names come from their own texts.
   * In English, the list "Bug fixes" thus stands in the group "Software". `listTemplate` also
   * borrows the type of this property for its helper `say`, so a change of type here changes which
   * texts that helper accepts: names, task titles, descriptions, examples and steps all pass
   * through it.
   */
  label: Text
  /**
   * The fallback for those of the three lists that name no view. It is required, so that the
   * `view` of a `ListTemplate` is filled even when the list is silent: all three lists of
   * `startup` open as `gantt` by way of this value. The workspace and space items carry no view
   * themselves; there it is found only on the lists inside them.
   */
  view: TemplateView
  /** One of the built-in status sets. */
  statuses: string
  /** A text and a date, so that each example below fits. */
  fields: readonly { key: string; type: 'text' | 'date'; label: Text }[]
  /**
   * The order matters, and moving a list changes more than where it appears. The first one alone
   * supplies the separate task templates, the bullet points in the description of the event, and
   * the two example tasks that `chosenContent` keeps. The position also goes into the ids of the
   * later lists and moves the first two tasks of each: they begin on days 0 and 3 in the first
   * list, 1 and 4 in the second, 2 and 5 in the third, while the four steps stay on days 6, 9, 12
   * and 15 in all of them.
   */
  lists: readonly [StarterList, StarterList, StarterList]
  /** What the tasks hold in a field of the type `text`. */
  examples: readonly [Text, Text]
  /** What people of this work meet for. */
  event?: Text
  /** Further tasks, which every list gets. */
  steps: readonly [Text, Text, Text, Text]
}

/**
 * `catalogueItems` goes through these entries in order and keeps that order in its result. Each of
 * the nine gives one workspace, one space, three lists and two tasks, so 27 lists and 18 tasks in
 * all, but only the five with an `event` give an event. `statuses` has to be the id of an entry in
 * `BUILTIN_STATUS_TEMPLATES`: the compiler sees only a string, and an unknown one throws as soon
 * as workspaces or spaces are asked for. The two `examples` alternate over the six tasks of a
 * list, the first for tasks one, three and five. Field keys may recur, as `publishing-date` does
 * in `social` and `content`.
 */
export const onboardingTemplates: readonly OnboardingTemplate[] = [
  {
    id: 'software',
    icon: 'Code2',
    color: '#2f6fc4',
    label: ['Software', 'نرم‌افزار', 'Yazılım'],
    view: 'list',
    statuses: 'software',
    fields: [
      { key: 'product-component', type: 'text', label: ['Component', 'بخش محصول', 'Bileşen'] },
      { key: 'release-date', type: 'date', label: ['Release date', 'تاریخ انتشار', 'Yayın tarihi'] },
    ],
    lists: [
      {
        name: ['Product backlog', 'بک‌لاگ محصول', 'Ürün iş listesi'],
        tasks: [
          [
            ['Choose the goal of the next release', 'هدف انتشار بعدی را انتخاب کنید', 'Sonraki sürümün hedefini seçin'],
            [
              'Agree on the one thing that this release has to improve for its users.',
              'توافق کنید که این انتشار چه چیزی را برای کاربران بهتر می‌کند.',
              'Bu sürümün kullanıcılar için neyi iyileştireceği konusunda anlaşın.',
            ],
          ],
          [
            ['Sort the requests of this month', 'درخواست‌های این ماه را مرتب کنید', 'Bu ayın isteklerini sıralayın'],
            [
              'Join what is asked for twice, and put what helps most people first.',
              'درخواست‌های تکراری را یکی کنید و آنچه به افراد بیشتری کمک می‌کند بالاتر بگذارید.',
              'Yinelenen istekleri birleştirin ve en çok kişiye yarayanı öne alın.',
            ],
          ],
        ],
      },
      {
        name: ['Bug fixes', 'رفع باگ‌ها', 'Hata düzeltmeleri'],
        view: 'board',
        aliases: ['Bug Tracker'],
        tasks: [
          [
            ['Reproduce the reported bug', 'باگ گزارش‌شده را بازتولید کنید', 'Bildirilen hatayı yeniden oluşturun'],
            [
              'Write down the steps, what should happen and what happens instead.',
              'گام‌ها، رفتار درست و آنچه در عمل رخ می‌دهد را بنویسید.',
              'Adımları, olması gerekeni ve onun yerine olanı yazın.',
            ],
          ],
          [['Fix the cause and add a test', 'علت را برطرف کنید و تست بیفزایید', 'Nedeni giderin ve bir test ekleyin']],
        ],
      },
      {
        name: ['Releases', 'انتشارها', 'Sürümler'],
        tasks: [
          [
            ['Write the release notes', 'یادداشت‌های انتشار را بنویسید', 'Sürüm notlarını yazın'],
            [
              'Say in plain words what is new and what people have to do.',
              'به زبان ساده بگویید چه چیزی تازه است و کاربران چه باید بکنند.',
              'Neyin yeni olduğunu ve kullanıcıların ne yapması gerektiğini sade bir dille anlatın.',
            ],
          ],
          [['Publish to the first users', 'برای نخستین کاربران منتشر کنید', 'İlk kullanıcılara yayınlayın']],
        ],
      },
    ],
    examples: [
      ['Sign-in page', 'صفحهٔ ورود', 'Giriş sayfası'],
      ['Payment service', 'سرویس پرداخت', 'Ödeme hizmeti'],
    ],
    steps: [
      ['Define acceptance criteria', 'معیارهای پذیرش را تعریف کنید', 'Kabul ölçütlerini tanımlayın'],
      ['Build the implementation', 'پیاده‌سازی را انجام دهید', 'Uygulamayı geliştirin'],
      ['Run regression tests', 'تست‌های رگرسیون را اجرا کنید', 'Regresyon testlerini çalıştırın'],
      ['Review release readiness', 'آمادگی انتشار را بررسی کنید', 'Yayına hazır olup olmadığını gözden geçirin'],
    ],
  },
  {
    id: 'projects',
    icon: 'Target',
    color: '#6d4aff',
    label: ['Projects', 'پروژه‌ها', 'Projeler'],
    view: 'list',
    statuses: 'normal',
    fields: [
      { key: 'project-deliverable', type: 'text', label: ['Deliverable', 'خروجی', 'Çıktı'] },
      { key: 'project-milestone', type: 'date', label: ['Milestone date', 'تاریخ نقطهٔ عطف', 'Kilometre taşı tarihi'] },
    ],
    lists: [
      {
        name: ['Project plan', 'برنامهٔ پروژه', 'Proje planı'],
        tasks: [
          [
            ['Agree on the goal of the project', 'بر سر هدف پروژه توافق کنید', 'Projenin hedefinde anlaşın'],
            [
              'Write down what will be different when the project is done, and who decides that it is.',
              'بنویسید با پایان پروژه چه چیزی تغییر می‌کند و چه کسی پایان آن را تأیید می‌کند.',
              'Proje bittiğinde neyin değişmiş olacağını ve buna kimin karar vereceğini yazın.',
            ],
          ],
          [
            [
              'Set the dates of the milestones',
              'تاریخ نقاط عطف را تعیین کنید',
              'Kilometre taşlarının tarihlerini belirleyin',
            ],
            [
              'Divide the work into a few parts that can each be shown to somebody.',
              'کار را به چند بخش تقسیم کنید که هر کدام را بتوان به کسی نشان داد.',
              'İşi, her biri birine gösterilebilecek birkaç parçaya ayırın.',
            ],
          ],
        ],
      },
      {
        name: ['Deliverables', 'خروجی‌ها', 'Çıktılar'],
        tasks: [
          [
            ['List what has to be delivered', 'آنچه باید تحویل شود را فهرست کنید', 'Teslim edilecekleri listeleyin'],
            [
              'Name each result, who receives it and how you will know that it is good.',
              'هر نتیجه، گیرندهٔ آن و نشانهٔ خوب بودنش را بنویسید.',
              'Her sonucu, kimin alacağını ve iyi olduğunu nasıl anlayacağınızı yazın.',
            ],
          ],
          [['Hand over the first result', 'نخستین نتیجه را تحویل دهید', 'İlk sonucu teslim edin']],
        ],
      },
      {
        name: ['Risks and issues', 'ریسک‌ها و مشکلات', 'Riskler ve sorunlar'],
        tasks: [
          [
            ['Collect the biggest risks', 'بزرگ‌ترین ریسک‌ها را گرد آورید', 'En büyük riskleri toplayın'],
            [
              'Ask everybody what could stop the project, and what would help in time.',
              'از همه بپرسید چه چیزی ممکن است پروژه را متوقف کند و چه چیزی به‌موقع کمک می‌کند.',
              'Herkese projeyi neyin durdurabileceğini ve neyin zamanında yardımcı olacağını sorun.',
            ],
          ],
          [
            [
              'Decide who watches each risk',
              'برای هر ریسک یک مسئول انتخاب کنید',
              'Her riski kimin izleyeceğine karar verin',
            ],
          ],
        ],
      },
    ],
    examples: [
      ['Signed project brief', 'شرح پروژهٔ امضاشده', 'İmzalı proje özeti'],
      ['Tested first version', 'نسخهٔ نخست آزموده‌شده', 'Test edilmiş ilk sürüm'],
    ],
    event: ['Project kickoff', 'شروع پروژه', 'Proje başlangıcı'],
    steps: [
      [
        'Map dependencies and delivery dates',
        'وابستگی‌ها و تاریخ‌های تحویل را مشخص کنید',
        'Bağımlılıkları ve teslim tarihlerini çıkarın',
      ],
      ['Prepare the stakeholder update', 'گزارش ذی‌نفعان را آماده کنید', 'Paydaş bilgilendirmesini hazırlayın'],
      ['Review delivery evidence', 'شواهد تحویل را بررسی کنید', 'Teslim kanıtlarını gözden geçirin'],
      ['Document the handover', 'تحویل را مستند کنید', 'Devir teslimi belgeleyin'],
    ],
  },
  {
    id: 'marketing',
    icon: 'Megaphone',
    color: '#c2417c',
    label: ['Marketing', 'بازاریابی', 'Pazarlama'],
    view: 'board',
    statuses: 'marketing',
    fields: [
      { key: 'campaign-channel', type: 'text', label: ['Channel', 'رسانه', 'Kanal'] },
      { key: 'campaign-launch', type: 'date', label: ['Launch date', 'تاریخ آغاز', 'Başlangıç tarihi'] },
    ],
    lists: [
      {
        name: ['Campaigns', 'کمپین‌ها', 'Kampanyalar'],
        tasks: [
          [
            [
              'Describe whom the campaign is for',
              'مخاطب کمپین را توصیف کنید',
              'Kampanyanın kimin için olduğunu tanımlayın',
            ],
            [
              'Write down who they are, what they need and where they look for it.',
              'بنویسید چه کسانی هستند، چه می‌خواهند و کجا دنبالش می‌گردند.',
              'Kim olduklarını, neye ihtiyaç duyduklarını ve onu nerede aradıklarını yazın.',
            ],
          ],
          [
            ['Choose the message of the campaign', 'پیام کمپین را انتخاب کنید', 'Kampanyanın mesajını seçin'],
            [
              'Find one sentence that people still remember a day later.',
              'جمله‌ای پیدا کنید که یک روز بعد هم در یاد مردم بماند.',
              'İnsanların bir gün sonra da hatırlayacağı tek bir cümle bulun.',
            ],
          ],
        ],
      },
      {
        name: ['Campaign content', 'محتوای کمپین', 'Kampanya içeriği'],
        tasks: [
          [
            ['Write the brief for the texts', 'بریف متن‌ها را بنویسید', 'Metinler için brifi yazın'],
            [
              'Say what each text is for, how long it may be and when it is needed.',
              'هدف، طول و زمان نیاز به هر متن را بنویسید.',
              'Her metnin neye yarayacağını, ne kadar uzun olabileceğini ve ne zaman gerektiğini belirtin.',
            ],
          ],
          [['Approve texts and pictures', 'متن‌ها و تصویرها را تأیید کنید', 'Metinleri ve görselleri onaylayın']],
        ],
      },
      {
        name: ['Launches', 'رونمایی‌ها', 'Lansmanlar'],
        tasks: [
          [
            ['Plan the day of the launch', 'روز رونمایی را برنامه‌ریزی کنید', 'Lansman gününü planlayın'],
            [
              'Note what goes out at which hour, and who presses the button.',
              'بنویسید چه چیزی در چه ساعتی منتشر می‌شود و چه کسی آن را منتشر می‌کند.',
              'Neyin saat kaçta yayınlanacağını ve düğmeye kimin basacağını yazın.',
            ],
          ],
          [
            [
              'Tell customers and partners',
              'به مشتریان و همکاران خبر دهید',
              'Müşterilere ve iş ortaklarına haber verin',
            ],
          ],
        ],
      },
    ],
    examples: [
      ['Newsletter', 'خبرنامه', 'Bülten'],
      ['Search ads', 'تبلیغات جستجو', 'Arama reklamları'],
    ],
    event: ['Campaign planning', 'برنامه‌ریزی کمپین', 'Kampanya planlaması'],
    steps: [
      ['Draft the landing page copy', 'متن صفحهٔ فرود را پیش‌نویس کنید', 'Açılış sayfası metnini taslak olarak yazın'],
      ['Produce the campaign assets', 'محتوای بصری کمپین را تولید کنید', 'Kampanya malzemelerini üretin'],
      ['Check links and tracking', 'پیوندها و ردیابی را بررسی کنید', 'Bağlantıları ve izlemeyi kontrol edin'],
      ['Review campaign performance', 'عملکرد کمپین را بررسی کنید', 'Kampanya performansını gözden geçirin'],
    ],
  },
  {
    id: 'sales',
    icon: 'BriefcaseBusiness',
    color: '#16877f',
    label: ['Sales', 'فروش', 'Satış'],
    view: 'table',
    statuses: 'normal',
    fields: [
      { key: 'deal-customer', type: 'text', label: ['Customer', 'مشتری', 'Müşteri'] },
      { key: 'deal-close', type: 'date', label: ['Expected close', 'تاریخ احتمالی فروش', 'Beklenen kapanış'] },
    ],
    lists: [
      {
        name: ['Open deals', 'معامله‌های باز', 'Açık anlaşmalar'],
        tasks: [
          [
            ['Arrange the first conversation', 'نخستین گفتگو را هماهنگ کنید', 'İlk görüşmeyi ayarlayın'],
            [
              'Offer two times, and send the questions along that you would like to talk about.',
              'دو زمان پیشنهاد دهید و پرسش‌های گفتگو را هم بفرستید.',
              'İki zaman önerin ve konuşmak istediğiniz soruları da gönderin.',
            ],
          ],
          [
            ['Find out what the customer needs', 'نیاز مشتری را بشناسید', 'Müşterinin neye ihtiyacı olduğunu öğrenin'],
            [
              'Read what is known about them, and note what is still open.',
              'آنچه درباره‌شان می‌دانیم را بخوانید و پرسش‌های باز را بنویسید.',
              'Haklarında bilinenleri okuyun ve hâlâ açık olanları not edin.',
            ],
          ],
        ],
      },
      {
        name: ['Customer care', 'رسیدگی به مشتریان', 'Müşteri ilişkileri'],
        tasks: [
          [
            ['Ask how the last order went', 'دربارهٔ سفارش قبلی بپرسید', 'Son siparişin nasıl gittiğini sorun'],
            [
              'Call before they do, and write down what could be better.',
              'پیش از آنکه تماس بگیرند تماس بگیرید و آنچه می‌تواند بهتر شود را بنویسید.',
              'Onlar aramadan siz arayın ve neyin daha iyi olabileceğini yazın.',
            ],
          ],
          [['Plan the next visit', 'دیدار بعدی را برنامه‌ریزی کنید', 'Sonraki ziyareti planlayın']],
        ],
      },
      {
        name: ['Proposals', 'پیشنهادها', 'Teklifler'],
        tasks: [
          [
            ['Work out the price', 'قیمت را محاسبه کنید', 'Fiyatı hesaplayın'],
            [
              'Include delivery and support, and say until when the price holds.',
              'هزینهٔ تحویل و پشتیبانی را در نظر بگیرید و مهلت اعتبار قیمت را بنویسید.',
              'Teslimatı ve desteği de katın, fiyatın ne zamana kadar geçerli olduğunu belirtin.',
            ],
          ],
          [['Go through the proposal together', 'پیشنهاد را با هم مرور کنید', 'Teklifi birlikte gözden geçirin']],
        ],
      },
    ],
    examples: [
      ['Harbour Bakery', 'نانوایی بندر', 'Liman Fırını'],
      ['City Hospital', 'بیمارستان شهر', 'Şehir Hastanesi'],
    ],
    event: ['Sales pipeline review', 'بازبینی مسیر فروش', 'Satış hattı incelemesi'],
    steps: [
      ['Capture discovery notes', 'یادداشت‌های شناخت مشتری را ثبت کنید', 'Keşif notlarını kaydedin'],
      ['Prepare the customer proposal', 'پیشنهاد مشتری را آماده کنید', 'Müşteri teklifini hazırlayın'],
      ['Agree on the next meeting', 'زمان جلسهٔ بعدی را توافق کنید', 'Sonraki toplantı üzerinde anlaşın'],
      ['Record the deal outcome', 'نتیجهٔ معامله را ثبت کنید', 'Anlaşmanın sonucunu kaydedin'],
    ],
  },
  {
    id: 'design',
    icon: 'Palette',
    color: '#7a5cc8',
    label: ['Design', 'طراحی', 'Tasarım'],
    view: 'board',
    statuses: 'kanban',
    fields: [
      { key: 'design-format', type: 'text', label: ['Format', 'قالب', 'Biçim'] },
      { key: 'design-handover', type: 'date', label: ['Handover date', 'تاریخ تحویل', 'Teslim tarihi'] },
    ],
    lists: [
      {
        name: ['Design requests', 'درخواست‌های طراحی', 'Tasarım istekleri'],
        tasks: [
          [
            [
              'Collect examples for the direction',
              'نمونه‌هایی برای جهت طراحی گرد آورید',
              'Tasarım yönü için örnekler toplayın',
            ],
            [
              'Put ten pictures side by side, and say of each what fits and what does not.',
              'ده تصویر را کنار هم بگذارید و دربارهٔ هر کدام بگویید چه چیزی مناسب است و چه چیزی نه.',
              'On görseli yan yana koyun ve her biri için neyin uyup neyin uymadığını söyleyin.',
            ],
          ],
          [
            ['Look at the first draft together', 'پیش‌نویس نخست را با هم ببینید', 'İlk taslağa birlikte bakın'],
            [
              'Show it without explaining, and note what people ask first.',
              'بدون توضیح نشانش دهید و نخستین پرسش‌ها را یادداشت کنید.',
              'Açıklamadan gösterin ve insanların önce ne sorduğunu not edin.',
            ],
          ],
        ],
      },
      {
        name: ['Design system', 'سیستم طراحی', 'Tasarım sistemi'],
        tasks: [
          [
            [
              'List the parts that every page uses',
              'اجزای مشترک همهٔ صفحه‌ها را فهرست کنید',
              'Her sayfanın kullandığı parçaları listeleyin',
            ],
            [
              'Begin with buttons, fields and texts, and mark where two of them do the same.',
              'از دکمه‌ها، فیلدها و متن‌ها آغاز کنید و موارد تکراری را علامت بزنید.',
              'Düğmeler, alanlar ve metinlerle başlayın; aynı işi yapan ikisini işaretleyin.',
            ],
          ],
          [
            [
              'Describe when to use which part',
              'کاربرد هر جزء را توضیح دهید',
              'Hangi parçanın ne zaman kullanılacağını açıklayın',
            ],
          ],
        ],
      },
      {
        name: ['Design reviews', 'بازبینی‌های طراحی', 'Tasarım değerlendirmeleri'],
        tasks: [
          [
            ['Invite people to the review', 'افراد را به بازبینی دعوت کنید', 'Kişileri değerlendirmeye davet edin'],
            [
              'Ask somebody who will build it and somebody who will use it.',
              'از کسی که آن را می‌سازد و کسی که از آن استفاده می‌کند بخواهید بیایند.',
              'Onu geliştirecek ve kullanacak birer kişi çağırın.',
            ],
          ],
          [['Decide what changes', 'تصمیم بگیرید چه چیزی تغییر کند', 'Neyin değişeceğine karar verin']],
        ],
      },
    ],
    examples: [
      ['Start page', 'صفحهٔ آغاز', 'Başlangıç sayfası'],
      ['Icon set', 'مجموعهٔ آیکون', 'Simge seti'],
    ],
    event: ['Design review', 'بازبینی طراحی', 'Tasarım incelemesi'],
    steps: [
      ['Explore visual directions', 'جهت‌های بصری را بررسی کنید', 'Görsel yönleri araştırın'],
      ['Build the interactive prototype', 'نمونهٔ تعاملی را بسازید', 'Etkileşimli prototipi oluşturun'],
      [
        'Review accessibility and states',
        'دسترس‌پذیری و حالت‌ها را بررسی کنید',
        'Erişilebilirliği ve durumları gözden geçirin',
      ],
      ['Deliver the approved assets', 'فایل‌های تأییدشده را تحویل دهید', 'Onaylanan dosyaları teslim edin'],
    ],
  },
  {
    id: 'social',
    icon: 'MessageSquareQuote',
    color: '#2f6fc4',
    label: ['Social media', 'شبکه‌های اجتماعی', 'Sosyal medya'],
    view: 'table',
    statuses: 'content',
    fields: [
      { key: 'post-format', type: 'text', label: ['Post format', 'قالب پست', 'Gönderi biçimi'] },
      { key: 'publishing-date', type: 'date', label: ['Publishing date', 'تاریخ انتشار', 'Yayın tarihi'] },
    ],
    lists: [
      {
        name: ['Post calendar', 'تقویم پست‌ها', 'Gönderi takvimi'],
        tasks: [
          [
            [
              'Plan the posts of next week',
              'پست‌های هفتهٔ آینده را برنامه‌ریزی کنید',
              'Gelecek haftanın gönderilerini planlayın',
            ],
            [
              'Choose one topic for each day, and leave a day open for what comes up.',
              'برای هر روز یک موضوع انتخاب کنید و یک روز را برای اتفاق‌های تازه خالی بگذارید.',
              'Her gün için bir konu seçin ve beklenmedik konular için bir günü boş bırakın.',
            ],
          ],
          [
            [
              'Answer the questions of last week',
              'به پرسش‌های هفتهٔ پیش پاسخ دهید',
              'Geçen haftanın sorularını yanıtlayın',
            ],
            [
              'Make a post of what several people have asked.',
              'از پرسشی که چند نفر پرسیده‌اند یک پست بسازید.',
              'Birkaç kişinin sorduğu şeyi bir gönderiye dönüştürün.',
            ],
          ],
        ],
      },
      {
        name: ['Ready to publish', 'آمادهٔ انتشار', 'Yayına hazır'],
        tasks: [
          [
            ['Check texts and pictures', 'متن‌ها و تصویرها را بررسی کنید', 'Metinleri ve görselleri kontrol edin'],
            [
              'Read everything on a phone, as most people will.',
              'همه چیز را مانند بیشتر مردم روی گوشی بخوانید.',
              'Çoğu kişinin yapacağı gibi her şeyi telefonda okuyun.',
            ],
          ],
          [['Schedule the posts', 'پست‌ها را زمان‌بندی کنید', 'Gönderileri zamanlayın']],
        ],
      },
      {
        name: ['Conversations', 'گفتگوها', 'Sohbetler'],
        tasks: [
          [
            ['Collect what people say about us', 'نظر مردم دربارهٔ ما را گرد آورید', 'Hakkımızda söylenenleri toplayın'],
            [
              'Keep praise as well as complaints, with a link to each.',
              'تعریف‌ها و شکایت‌ها را با پیوند هر کدام نگه دارید.',
              'Övgüleri de şikâyetleri de bağlantılarıyla birlikte saklayın.',
            ],
          ],
          [['Thank those who have helped', 'از کسانی که کمک کرده‌اند تشکر کنید', 'Yardım edenlere teşekkür edin']],
        ],
      },
    ],
    examples: [
      ['Short video', 'ویدیوی کوتاه', 'Kısa video'],
      ['Picture series', 'مجموعهٔ تصویر', 'Fotoğraf dizisi'],
    ],
    steps: [
      ['Draft the post captions', 'کپشن پست‌ها را پیش‌نویس کنید', 'Gönderi açıklamalarını taslak olarak yazın'],
      ['Prepare the channel visuals', 'تصویرهای کانال را آماده کنید', 'Kanal görsellerini hazırlayın'],
      ['Review the publishing queue', 'صف انتشار را بررسی کنید', 'Yayın sırasını gözden geçirin'],
      [
        'Report engagement and next steps',
        'تعامل و گام‌های بعدی را گزارش کنید',
        'Etkileşimi ve sonraki adımları raporlayın',
      ],
    ],
  },
  {
    id: 'hr',
    icon: 'Users',
    color: '#b4541a',
    label: ['People and hiring', 'منابع انسانی', 'İnsan kaynakları'],
    view: 'list',
    statuses: 'normal',
    fields: [
      { key: 'job-role', type: 'text', label: ['Role', 'سمت', 'Görev'] },
      { key: 'job-first-day', type: 'date', label: ['First day', 'نخستین روز کاری', 'İlk gün'] },
    ],
    lists: [
      {
        name: ['New colleagues', 'همکاران تازه', 'Yeni iş arkadaşları'],
        tasks: [
          [
            ['Prepare the first week', 'هفتهٔ نخست را آماده کنید', 'İlk haftayı hazırlayın'],
            [
              'Plan whom the new colleague meets, and one task that they can finish by Friday.',
              'مشخص کنید همکار تازه با چه کسانی دیدار می‌کند و کدام کار را تا پایان هفته به انجام می‌رساند.',
              'Yeni arkadaşın kimlerle tanışacağını ve cumaya kadar bitirebileceği bir görevi planlayın.',
            ],
          ],
          [
            ['Introduce them to the team', 'او را به تیم معرفی کنید', 'Ekiple tanıştırın'],
            [
              'Write a few lines about them, and ask somebody to go to lunch with them.',
              'چند خط درباره‌اش بنویسید و از کسی بخواهید با او ناهار بخورد.',
              'Hakkında birkaç satır yazın ve birinden onunla öğle yemeğine çıkmasını isteyin.',
            ],
          ],
        ],
      },
      {
        name: ['Hiring', 'استخدام', 'İşe alım'],
        tasks: [
          [
            ['Describe the open position', 'موقعیت شغلی باز را توصیف کنید', 'Açık pozisyonu tanımlayın'],
            [
              'Say what the person will do in the first three months.',
              'بنویسید فرد در سه ماه نخست چه خواهد کرد.',
              'Kişinin ilk üç ayda ne yapacağını yazın.',
            ],
          ],
          [['Talk to the first applicants', 'با نخستین داوطلبان گفتگو کنید', 'İlk adaylarla görüşün']],
        ],
      },
      {
        name: ['Growth and feedback', 'رشد و بازخورد', 'Gelişim ve geri bildirim'],
        tasks: [
          [
            ['Arrange the yearly conversations', 'گفتگوهای سالانه را هماهنگ کنید', 'Yıllık görüşmeleri ayarlayın'],
            [
              'Ask beforehand what people are proud of and what they want to learn.',
              'از پیش بپرسید به چه چیزی افتخار می‌کنند و چه می‌خواهند بیاموزند.',
              'Önceden nelerden gurur duyduklarını ve ne öğrenmek istediklerini sorun.',
            ],
          ],
          [['Find courses that help', 'دوره‌های مفید را پیدا کنید', 'Yararlı kurslar bulun']],
        ],
      },
    ],
    examples: [
      ['Product designer', 'طراح محصول', 'Ürün tasarımcısı'],
      ['Support specialist', 'کارشناس پشتیبانی', 'Destek uzmanı'],
    ],
    event: ['Onboarding check-in', 'گفتگوی ورود همکار تازه', 'İşe alıştırma görüşmesi'],
    steps: [
      [
        'Prepare the role and team information',
        'اطلاعات سمت و تیم را آماده کنید',
        'Görev ve ekip bilgilerini hazırlayın',
      ],
      ['Arrange equipment and access', 'تجهیزات و دسترسی‌ها را فراهم کنید', 'Donanımı ve erişimleri ayarlayın'],
      ['Collect onboarding feedback', 'بازخورد شروع به کار را گرد آورید', 'İşe başlama geri bildirimini toplayın'],
      ['Schedule the first-month review', 'مرور ماه نخست را زمان‌بندی کنید', 'İlk ay değerlendirmesini planlayın'],
    ],
  },
  {
    id: 'content',
    icon: 'PencilLine',
    color: '#a16207',
    label: ['Content', 'محتوا', 'İçerik'],
    view: 'board',
    statuses: 'content',
    fields: [
      { key: 'content-audience', type: 'text', label: ['Audience', 'مخاطب', 'Hedef kitle'] },
      { key: 'publishing-date', type: 'date', label: ['Publishing date', 'تاریخ انتشار', 'Yayın tarihi'] },
    ],
    lists: [
      {
        name: ['Article ideas', 'ایده‌های مقاله', 'Makale fikirleri'],
        tasks: [
          [
            ['Outline the next article', 'طرح مقالهٔ بعدی را بنویسید', 'Sonraki makalenin taslağını çıkarın'],
            [
              'Begin with the question that it answers, and end with what to do next.',
              'با پرسشی که پاسخ می‌دهد آغاز کنید و با گام بعدی خواننده پایان دهید.',
              'Yanıtladığı soruyla başlayın ve okurun sonraki adımıyla bitirin.',
            ],
          ],
          [
            ['Choose the topics of the month', 'موضوع‌های ماه را انتخاب کنید', 'Ayın konularını seçin'],
            [
              'Look at what people search for, and at what they still ask after reading.',
              'ببینید مردم چه جستجو می‌کنند و پس از خواندن باز چه می‌پرسند.',
              'İnsanların ne aradığına ve okuduktan sonra hâlâ ne sorduğuna bakın.',
            ],
          ],
        ],
      },
      {
        name: ['Writing', 'نگارش', 'Yazım'],
        tasks: [
          [
            ['Talk to somebody who knows', 'با یک کارشناس گفتگو کنید', 'Konuyu bilen biriyle konuşun'],
            [
              'Half an hour saves days of reading. Ask for examples.',
              'نیم ساعت گفتگو جای روزها مطالعه را می‌گیرد. مثال بخواهید.',
              'Yarım saat, günlerce okumaktan kurtarır. Örnek isteyin.',
            ],
          ],
          [['Shorten the text by a third', 'متن را یک‌سوم کوتاه‌تر کنید', 'Metni üçte bir kısaltın']],
        ],
      },
      {
        name: ['Publishing', 'انتشار', 'Yayınlama'],
        tasks: [
          [
            ['Choose title and picture', 'عنوان و تصویر را انتخاب کنید', 'Başlığı ve görseli seçin'],
            [
              'Write five titles, and ask two people which one they would open.',
              'پنج عنوان بنویسید و از دو نفر بپرسید کدام را باز می‌کنند.',
              'Beş başlık yazın ve iki kişiye hangisini açacaklarını sorun.',
            ],
          ],
          [
            [
              'Share it where readers are',
              'آن را جایی که خوانندگان هستند به اشتراک بگذارید',
              'Okurların olduğu yerde paylaşın',
            ],
          ],
        ],
      },
    ],
    examples: [
      ['New customers', 'مشتریان تازه', 'Yeni müşteriler'],
      ['Experienced users', 'کاربران باتجربه', 'Deneyimli kullanıcılar'],
    ],
    steps: [
      ['Gather sources and references', 'منابع و مراجع را گرد آورید', 'Kaynakları ve referansları toplayın'],
      ['Write the complete draft', 'پیش‌نویس کامل را بنویسید', 'Taslağın tamamını yazın'],
      [
        'Check facts and accessibility',
        'درستی مطالب و دسترس‌پذیری را بررسی کنید',
        'Bilgileri ve erişilebilirliği kontrol edin',
      ],
      ['Publish and measure the result', 'منتشر کنید و نتیجه را بسنجید', 'Yayınlayın ve sonucu ölçün'],
    ],
  },
  {
    id: 'startup',
    icon: 'Rocket',
    color: '#6d4aff',
    label: ['Startup', 'استارتاپ', 'Girişim'],
    view: 'gantt',
    statuses: 'kanban',
    fields: [
      { key: 'success-measure', type: 'text', label: ['Measure', 'شاخص', 'Ölçüt'] },
      { key: 'decision-date', type: 'date', label: ['Decision date', 'تاریخ تصمیم', 'Karar tarihi'] },
    ],
    lists: [
      {
        name: ['Roadmap', 'نقشهٔ راه', 'Yol haritası'],
        tasks: [
          [
            ['Set the goal of the quarter', 'هدف فصل را تعیین کنید', 'Çeyreğin hedefini belirleyin'],
            [
              'One number that tells whether you are on the right way.',
              'یک عدد که نشان دهد در مسیر درست هستید.',
              'Doğru yolda olup olmadığınızı gösteren tek bir sayı.',
            ],
          ],
          [
            ['Try out the riskiest assumption', 'پرریسک‌ترین فرض را بیازمایید', 'En riskli varsayımı deneyin'],
            [
              'What has to be true for all of this to work? Find the cheapest way to know.',
              'چه چیزی باید درست باشد تا همهٔ این‌ها کار کند؟ ارزان‌ترین راه دانستنش را پیدا کنید.',
              'Tüm bunların işlemesi için neyin doğru olması gerekir? Öğrenmenin en ucuz yolunu bulun.',
            ],
          ],
        ],
      },
      {
        name: ['Experiments', 'آزمایش‌ها', 'Deneyler'],
        tasks: [
          [
            ['Write down what you expect', 'انتظارتان را بنویسید', 'Ne beklediğinizi yazın'],
            [
              'Before you begin, say what result would change your mind.',
              'پیش از آغاز بگویید کدام نتیجه نظرتان را عوض می‌کند.',
              'Başlamadan önce hangi sonucun fikrinizi değiştireceğini söyleyin.',
            ],
          ],
          [['Talk to five customers', 'با پنج مشتری گفتگو کنید', 'Beş müşteriyle konuşun']],
        ],
      },
      {
        name: ['Company matters', 'امور شرکت', 'Şirket işleri'],
        tasks: [
          [
            [
              'Check how long the money lasts',
              'بررسی کنید بودجه تا کی کافی است',
              'Paranın ne kadar yeteceğini kontrol edin',
            ],
            [
              'Compare what comes in and goes out each month, and look six months ahead.',
              'درآمد و هزینهٔ هر ماه را مقایسه کنید و شش ماه آینده را ببینید.',
              'Her ay giren ve çıkanı karşılaştırın ve altı ay ileriye bakın.',
            ],
          ],
          [['Write to the investors', 'به سرمایه‌گذاران بنویسید', 'Yatırımcılara yazın']],
        ],
      },
    ],
    examples: [
      ['Teams active each week', 'تیم‌های فعال در هفته', 'Haftalık etkin ekipler'],
      ['Trials that end in a purchase', 'آزمایش‌هایی که به خرید می‌رسد', 'Satın almayla biten denemeler'],
    ],
    steps: [
      ['Define the success measure', 'شاخص موفقیت را تعریف کنید', 'Başarı ölçütünü tanımlayın'],
      ['Build the experiment', 'آزمایش را بسازید', 'Deneyi oluşturun'],
      ['Collect customer evidence', 'شواهد مشتریان را گرد آورید', 'Müşteri kanıtlarını toplayın'],
      ['Decide the next iteration', 'دور بعدی را تعیین کنید', 'Sonraki yinelemeye karar verin'],
    ],
  },
]
