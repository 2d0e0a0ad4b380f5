import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Nothing says that the customer agrees to such emails. Note their consent first.': [
    'جایی نیامده که مشتری با چنین ایمیل‌هایی موافق است. نخست رضایت او را ثبت کنید.',
    'Müşterinin bu tür e-postaları kabul ettiğine dair kayıt yok. Önce onayını kaydedin.',
  ],
  'The customer has no email address that may get this, or has several.': [
    'مشتری نشانی ایمیلی ندارد که بتوان این را به آن فرستاد، یا چند نشانی دارد.',
    'Müşterinin bunu alabilecek bir e-posta adresi yok veya birden çok var.',
  ],
  'This customer is already associated with this record.': [
    'این مشتری پیش‌تر به این پرونده پیوسته است.',
    'Bu müşteri zaten bu kayda bağlı.',
  ],
  'Up to {0} customers can take part in a record.': [
    'حداکثر {0} مشتری می‌توانند در یک پرونده مشارکت کنند.',
    'Bir kayda en fazla {0} müşteri katılabilir.',
  ],
  'Up to {0} email conversations can belong to a record.': [
    'حداکثر {0} گفتگوی ایمیلی می‌تواند از آنِ یک پرونده باشد.',
    'Bir kayda en fazla {0} e-posta yazışması ait olabilir.',
  ],
})
