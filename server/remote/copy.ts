import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'This code is wrong or no longer valid. Ask for a new one.': [
    'این کد درست نیست یا دیگر اعتبار ندارد. یک کد تازه بخواهید.',
    'Bu kod yanlış veya artık geçerli değil. Yeni bir kod isteyin.',
  ],
  'This is your own code. Give it to whoever is to see your screen.': [
    'این کد خودتان است. آن را به کسی بدهید که باید صفحهٔ شما را ببیند.',
    'Bu kendi kodunuz. Onu ekranınızı görecek kişiye verin.',
  ],
  'This request is no longer open.': ['این درخواست دیگر باز نیست.', 'Bu istek artık açık değil.'],
  'You cannot ask yourself.': ['نمی‌توانید از خودتان بخواهید.', 'Kendinizden isteyemezsiniz.'],
  '{0} would like to help you through Remote.': [
    '{0} می‌خواهد از طریق ریموت به شما کمک کند.',
    '{0} size uzaktan yardımcı olmak istiyor.',
  ],
  'Open it to accept or decline.': ['برای پذیرش یا رد، آن را باز کنید.', 'Kabul etmek veya reddetmek için açın.'],
  '{0} was asked for a remote session.': [
    'از {0} برای یک نشست ریموت درخواست شد.',
    '{0} kişisinden uzaktan oturum istendi.',
  ],
})
