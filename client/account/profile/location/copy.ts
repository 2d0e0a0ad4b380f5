import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Country: ['کشور', 'Ülke'],
  'Select a country': ['انتخاب کشور', 'Ülke seçin'],
  City: ['شهر', 'Şehir'],
  'Select a city': ['انتخاب شهر', 'Şehir seçin'],
  'Clear location': ['پاک کردن موقعیت', 'Konumu temizle'],
  'Use the time zone for this location?': [
    'از منطقهٔ زمانی این موقعیت استفاده شود؟',
    'Bu konumun saat dilimi kullanılsın mı?',
  ],
  'Review your current time zone and the one for the city you selected.': [
    'منطقهٔ زمانی فعلی و منطقهٔ زمانی شهر انتخابی را بررسی کنید.',
    'Geçerli saat diliminizi ve seçtiğiniz şehrin saat dilimini gözden geçirin.',
  ],
  'Current time zone': ['منطقهٔ زمانی فعلی', 'Geçerli saat dilimi'],
  'Suggested time zone': ['منطقهٔ زمانی پیشنهادی', 'Önerilen saat dilimi'],
  'Not set': ['تنظیم نشده', 'Ayarlanmadı'],
})
