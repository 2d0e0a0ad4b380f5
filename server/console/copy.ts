import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Your role on the platform does not include this.': [
    'نقش شما در پلتفرم این کار را در بر نمی‌گیرد.',
    'Platformdaki rolünüz bunu kapsamıyor.',
  ],
})
