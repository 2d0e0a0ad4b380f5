import type { TemplateExample } from '#common/crm/messaging/templates/records.ts'

/** Examples from which templates can begin. Nothing is sent from here. */
export const crmTemplateCatalogue: readonly TemplateExample[] = [
  {
    key: 'received',
    purpose: 'SERVICE',
    name: { en: 'We have received your request', fa: 'درخواست شما رسید', tr: 'Talebinizi aldık' },
    body: {
      en: 'Hello {{customer.name}}, we have received “{{record.title}}” and will get back to you soon. {{agent.name}}, {{workspace.name}}',
      fa: 'سلام {{customer.name}}، «{{record.title}}» به دست ما رسید و به‌زودی پاسخ می‌دهیم. {{agent.name}}، {{workspace.name}}',
      tr: 'Merhaba {{customer.name}}, “{{record.title}}” bize ulaştı, kısa sürede size döneceğiz. {{agent.name}}, {{workspace.name}}',
    },
  },
  {
    key: 'more',
    purpose: 'SERVICE',
    name: { en: 'We need something from you', fa: 'به اطلاعات شما نیاز داریم', tr: 'Sizden bir bilgi gerekiyor' },
    body: {
      en: 'Hello {{customer.name}}, to go on with “{{record.title}}” we need the serial number. It stands on the label. Thank you! {{agent.name}}',
      fa: 'سلام {{customer.name}}، برای ادامهٔ «{{record.title}}» به شمارهٔ سریال نیاز داریم که روی برچسب نوشته شده است. ممنون! {{agent.name}}',
      tr: 'Merhaba {{customer.name}}, “{{record.title}}” için seri numarasına ihtiyacımız var. Etiketin üzerinde yazıyor. Teşekkürler! {{agent.name}}',
    },
  },
  {
    key: 'ready',
    purpose: 'SERVICE',
    name: { en: 'Ready to be collected', fa: 'آمادهٔ تحویل', tr: 'Teslim almaya hazır' },
    body: {
      en: 'Hello {{customer.name}}, your order is ready. You can collect it whenever we are open. {{workspace.name}}',
      fa: 'سلام {{customer.name}}، سفارش شما آماده است. در ساعت‌های کاری می‌توانید آن را تحویل بگیرید. {{workspace.name}}',
      tr: 'Merhaba {{customer.name}}, siparişiniz hazır. Açık olduğumuz saatlerde teslim alabilirsiniz. {{workspace.name}}',
    },
  },
  {
    key: 'offer',
    purpose: 'MARKETING',
    name: { en: 'An offer for good customers', fa: 'پیشنهاد ویژهٔ مشتریان', tr: 'Müşterilerimize özel teklif' },
    body: {
      en: 'Hello {{customer.name}}, this week everything in our shop costs 10% less for you. {{workspace.name}}',
      fa: 'سلام {{customer.name}}، این هفته همهٔ محصولات ما برای شما ۱۰٪ ارزان‌تر است. {{workspace.name}}',
      tr: 'Merhaba {{customer.name}}, bu hafta mağazamızdaki her şey sizin için %10 daha ucuz. {{workspace.name}}',
    },
  },
]

/** The same for emails, which belong to no record. */
export const emailTemplateCatalogue: readonly TemplateExample[] = crmTemplateCatalogue.map(({ body, ...example }) => ({
  ...example,
  body: {
    en: body.en.replace('“{{record.title}}”', 'your request'),
    fa: body.fa.replace('«{{record.title}}»', 'درخواست شما'),
    tr: body.tr.replace('“{{record.title}}”', 'talebiniz'),
  },
}))
