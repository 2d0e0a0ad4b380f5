/*
 * Holds the Persian and Turkish wording of the app catalogue, keyed by the English text.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * The app's name takes the place of {0}, which stands first in Turkish and last in Persian.
 */
export const { useText } = defineCopy({
  'App Store': ['فروشگاه برنامه‌ها', 'Uygulama Mağazası'],
  'The apps of this workspace, and what each brings to the others.': [
    'اپ‌های این ورکاسپیس، و آنچه هر یک به بقیه می‌افزاید.',
    'Bu çalışma alanının uygulamaları ve her birinin diğerlerine kattıkları.',
  ],
  'Preview {0}': ['پیش‌نمایش {0}', '{0} önizlemesi'],
})
