/*
 * Holds the translated texts for the map components and exports the hook that looks them up. The
 * English text is itself the key, and its entry is a pair with Persian first and Turkish second.
 * LocationField, LocationMap and MapView call useText and pass the English text to the function it
 * returns.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * A key has to equal the text at the call site character for character, including the final full
 * stop and the single "…" character in 'Loading map…'. Changing an English sentence therefore
 * means changing it in both places. The order within a pair carries the language, so swapping the
 * two would show Turkish to Persian readers.
 */
export const { useText } = defineCopy({
  'Google Maps, Apple Maps, Waze, Neshan, Balad or OpenStreetMap': [
    'گوگل‌مپ، اپل‌مپ، ویز، نشان، بلد یا OpenStreetMap',
    'Google Haritalar, Apple Haritalar, Waze, Neshan, Balad veya OpenStreetMap',
  ],
  Balad: ['بلد', 'Balad'],
  'Could not read an exact pin. Retry, or paste coordinates from the original map.': [
    'موقعیت دقیق خوانده نشد. دوباره تلاش کنید یا مختصات را از نقشه اصلی وارد کنید.',
    'Tam bir pin okunamadı. Yeniden deneyin veya orijinal haritadaki koordinatları yapıştırın.',
  ],
  'Loading map…': ['در حال بارگذاری نقشه…', 'Harita yükleniyor…'],
  Location: ['مکان', 'Konum'],
  'Location in Ririda': ['موقعیت در ریریدا', "Ririda'da yer"],
  'Location preview': ['پیش‌نمایش موقعیت', 'Konum önizlemesi'],
  'Map link, coordinates or address': ['پیوند نقشه، مختصات یا آدرس', 'Harita bağlantısı, koordinatlar veya adres'],
  'Map tiles unavailable. Coordinates and app links are still available.': [
    'نقشه بارگذاری نشد. مختصات و پیوند برنامه‌ها در دسترس‌اند.',
    'Harita yüklenemedi. Koordinatlar ve uygulama bağlantıları kullanılabilir.',
  ],
  Neshan: ['نشان', 'Neşan'],
  'Open in Ririda': ['باز کردن در ریریدا', "Ririda'da aç"],
  'Open with': ['باز کردن با', 'Şununla aç:'],
  'Original link': ['پیوند اصلی', 'Orijinal bağlantı'],
  'Paste a map pin or coordinates for a preview and all map apps. This address can be opened as a search.': [
    'برای پیش‌نمایش و همه برنامه‌ها، پیوند موقعیت یا مختصات را وارد کنید. این آدرس را می‌توانید در برنامه نقشه جستجو کنید.',
    'Önizleme ve tüm harita uygulamaları için bir harita raptiyesini veya koordinatlarını yapıştırın. Bu adres arama olarak açılabilir.',
  ],
  'Reading map link…': ['در حال خواندن پیوند نقشه…', 'Harita bağlantısı okunuyor…'],
  'Selected location': ['موقعیت انتخاب‌شده', 'Seçilen konum'],
  'Use a supported map link or valid latitude, longitude.': [
    'پیوند نقشه پشتیبانی‌شده یا عرض و طول جغرافیایی معتبر وارد کنید.',
    'Desteklenen bir harita bağlantısı veya geçerli enlem, boylam kullanın.',
  ],
  'Zoom in': ['بزرگ‌نمایی', 'Yakınlaştır'],
  'Zoom out': ['کوچک‌نمایی', 'Uzaklaştır'],
})
