import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Request edit access': ['درخواست دسترسی ویرایش', 'Düzenleme erişimi iste'],
  'Request submitted. Check your Inbox for the decision.': [
    'درخواست فرستاده شد. نتیجه را در صندوق ورودی ببینید.',
    'İstek gönderildi. Karar için gelen kutunuza bakın.',
  ],
})
