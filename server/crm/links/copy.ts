import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'No more can be connected to this.': [
    'بیش از این نمی‌توان چیزی به این مورد وصل کرد.',
    'Buraya daha fazlası bağlanamaz.',
  ],
})
