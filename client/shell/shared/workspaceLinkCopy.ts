/*
 * Supplies the wording for links to customer work or email that belong to a workspace other than
 * the open one. It covers the explanation, the button that switches, the wait, and the two ways in
 * which it can fail: a link that cannot be read, and a workspace that cannot be opened.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Each English key is also what callers pass to ask for the text, so rewording one means changing
 * its callers too. In every pair Persian comes first and Turkish second.
 */
export const { useText } = defineCopy({
  CRM: ['مدیریت مشتریان', 'CRM'],
  'Open customer work in its workspace': [
    'بازکردن کار مشتری در شرکت مربوط',
    'Müşteri işini kendi çalışma alanında açın',
  ],
  'Open email in its workspace': ['بازکردن ایمیل در شرکت مربوط', 'E-postayı kendi çalışma alanında açın'],
  'This link belongs to another workspace. Switch workspace to check your current access to the record.': [
    'این پیوند به شرکت دیگری تعلق دارد. برای بررسی دسترسی کنونی خود به این مورد، شرکت را عوض کنید.',
    'Bu bağlantı başka bir çalışma alanına ait. Kayda erişiminizi kontrol etmek için çalışma alanını değiştirin.',
  ],
  'This link belongs to another workspace. Switch workspace to check your current email and domain-administration access.':
    [
      'این پیوند به شرکت دیگری تعلق دارد. برای بررسی دسترسی کنونی خود به ایمیل و مدیریت دامنه، شرکت را عوض کنید.',
      'Bu bağlantı başka bir çalışma alanına ait. E-posta ve alan adı yönetimi erişiminizi kontrol etmek için çalışma alanını değiştirin.',
    ],
  'Switch workspace and open record': ['تغییر شرکت و بازکردن مورد', 'Çalışma alanını değiştir ve kaydı aç'],
  'Switch workspace and open email': ['تغییر شرکت و بازکردن ایمیل', 'Çalışma alanını değiştir ve e-postayı aç'],
  'Switching workspace…': ['در حال تغییر شرکت…', 'Çalışma alanı değiştiriliyor…'],
  'This link is incomplete or invalid.': ['اطلاعات این پیوند کامل یا معتبر نیست.', 'Bu bağlantı eksik veya geçersiz.'],
  'This workspace is unavailable to you, or the connection failed. Try again.': [
    'این شرکت در دسترس شما نیست یا اتصال برقرار نشد. دوباره تلاش کنید.',
    'Bu çalışma alanına erişemiyorsunuz veya bağlantı kurulamadı. Yeniden deneyin.',
  ],
})
