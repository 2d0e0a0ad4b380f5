import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Google: ['گوگل', 'Google'],
  Apple: ['اپل', 'Apple'],
  Outlook: ['اوت‌لوک', 'Outlook'],
  'Work days': ['روزهای کاری', 'Çalışma günleri'],
  Timezone: ['منطقه زمانی', 'Saat dilimi'],
  'End time': ['ساعت پایان', 'Bitiş saati'],
  Holidays: ['تعطیلات', 'Tatiller'],
  'Add holiday': ['افزودن تعطیلی', 'Tatil ekle'],
  'Holiday date {0}': ['تاریخ تعطیلی {0}', 'Tatil tarihi {0}'],
  'Remove holiday {0}': ['حذف تعطیلی {0}', '{0}. tatili kaldır'],
  'Choose a day': ['انتخاب روز', 'Gün seçin'],
  'Choose at least one work day.': ['دست‌کم یک روز کاری انتخاب کنید.', 'En az bir çalışma günü seçin.'],
  'Opening and closing times must differ; use 00:00–24:00 for a full day': [
    'ساعت شروع و پایان باید متفاوت باشند؛ برای شبانه‌روز کامل ۰۰:۰۰ تا ۲۴:۰۰ را انتخاب کنید',
    'Açılış ve kapanış saatleri farklı olmalı; tam gün için 00:00–24:00 kullanın',
  ],
  'Choose a valid holiday date from 1970 to 2100.': [
    'برای تعطیلی تاریخی معتبر از ۱۹۷۰ تا ۲۱۰۰ میلادی انتخاب کنید.',
    '1970 ile 2100 arasında geçerli bir tatil tarihi seçin.',
  ],
  'Each holiday date may appear only once.': [
    'هر تاریخ تعطیلی فقط یک‌بار می‌تواند بیاید.',
    'Her tatil tarihi yalnızca bir kez yer alabilir.',
  ],
})
