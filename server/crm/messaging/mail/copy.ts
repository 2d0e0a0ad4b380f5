import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Nothing says that the customer agrees to such emails. Note their consent first.': [
    'رضایت مشتری برای چنین ایمیل‌هایی ثبت نشده است. نخست آن را ثبت کنید.',
    'Müşterinin bu tür e-postalara izin verdiği yazmıyor. Önce iznini kaydedin.',
  ],
  'The customer has no email address that may get this, or has several.': [
    'مشتری نشانی ایمیلی ندارد که بتوان این را به آن فرستاد، یا چند نشانی دارد.',
    'Müşterinin izin verdiği bir e-posta adresi yok ya da birden çok var.',
  ],
  'This customer is already associated with this record.': [
    'این مشتری پیش‌تر به این پرونده اضافه شده است.',
    'Bu müşteri zaten eklenmiş.',
  ],
  'Up to {0} customers can take part in a record.': [
    'هر پرونده حداکثر {0} مشتری دارد.',
    'Bir kayda en fazla {0} müşteri eklenebilir.',
  ],
  'Up to {0} email conversations can belong to a record.': [
    'هر پرونده حداکثر {0} گفتگوی ایمیلی دارد.',
    'Bir kayda en fazla {0} yazışma bağlanabilir.',
  ],
})
