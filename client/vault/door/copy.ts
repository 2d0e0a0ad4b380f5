/*
 * Holds the texts for setting up, unlocking and recovering a vault, and gives them out through the
 * two functions that defineCopy returns. The English text is itself the key, and its entry holds
 * the Persian text first and the Turkish one second. Code asks with the whole English sentence:
 * masterPasswordProblem gets a function t from textIn(), and t('Choose at least 12 characters.')
 * names one of the entries below. An English sentence that changes here therefore has to change in
 * the same words, down to the full stop, wherever it is asked for.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * The pairs carry no language names, so only their order tells Persian from Turkish, and two
 * swapped strings would still pass as strings. Some texts repeat numbers that code decides. The 12
 * stands in two entries, in Persian as ۱۲, and has to agree with SHORTEST in masterPassword.ts:
 * with SHORTEST at 14, a password of 13 characters would be refused by a message that asks for 12.
 * The final 8 characters of the recovery key are likewise named in two entries, in Persian as ۸.
 * The Turkish texts write the apostrophe as ’, which does not end a string in single quotes.
 */
export const { useText, textIn } = defineCopy({
  Vault: ['گاوصندوق', 'Kasa'],
  Lock: ['قفل کردن', 'Kilitle'],
  'Your vault could not be reached': ['دسترسی به گاوصندوق ممکن نشد', 'Kasanıza ulaşılamadı'],

  // Only over HTTPS
  'The vault needs a secure connection': ['گاوصندوق به اتصال امن نیاز دارد', 'Kasa güvenli bir bağlantı ister'],
  'Browsers encrypt nothing on a page that came over plain HTTP. Open Ririda with an address that begins with https://.':
    [
      'مرورگرها در صفحه‌ای که با HTTP ساده آمده باشد چیزی را رمزنگاری نمی‌کنند. ریریدا را با نشانی‌ای باز کنید که با https:// آغاز می‌شود.',
      'Tarayıcılar düz HTTP ile gelen bir sayfada hiçbir şeyi şifrelemez. Ririda’yı https:// ile başlayan bir adresle açın.',
    ],

  // Setting up
  'Set up your vault': ['گاوصندوق خود را راه‌اندازی کنید', 'Kasanızı kurun'],
  'Passwords, cards and notes lie here encrypted.': [
    'رمزها، کارت‌ها و یادداشت‌ها اینجا رمزنگاری‌شده می‌مانند.',
    'Şifreler, kartlar ve notlar burada şifreli durur.',
  ],
  'Nobody can open it without your master password, not even Ririda.': [
    'هیچ‌کس بدون رمز اصلی شما نمی‌تواند آن را باز کند، حتی ریریدا.',
    'Ana şifreniz olmadan kimse açamaz, Ririda bile.',
  ],
  'Master password': ['رمز اصلی', 'Ana şifre'],
  'Repeat the master password': ['تکرار رمز اصلی', 'Ana şifreyi tekrarlayın'],
  'New master password': ['رمز اصلی تازه', 'Yeni ana şifre'],
  'At least 12 characters, such as four words that do not belong together. Not the password of your account: the server hears that one whenever you sign in.':
    [
      'دست‌کم ۱۲ نویسه، مانند چهار واژهٔ بی‌ربط به هم. نه رمز حساب شما: آن رمز هر بار هنگام ورود به سرور فرستاده می‌شود.',
      'En az 12 karakter, örneğin birbiriyle ilgisiz dört sözcük. Hesabınızın şifresi olmasın: o şifre her girişte sunucuya gider.',
    ],
  'Choose at least 12 characters.': ['دست‌کم ۱۲ نویسه انتخاب کنید.', 'En az 12 karakter seçin.'],
  'This one is easily guessed. Take four words that do not belong together.': [
    'این رمز به‌آسانی حدس زده می‌شود. چهار واژهٔ بی‌ربط به هم انتخاب کنید.',
    'Bu kolayca tahmin edilir. Birbiriyle ilgisiz dört sözcük seçin.',
  ],
  'The two passwords are not the same.': ['دو رمز یکی نیستند.', 'İki şifre aynı değil.'],
  'Create vault': ['ساختن گاوصندوق', 'Kasayı oluştur'],
  'Your vault is ready': ['گاوصندوق شما آماده است', 'Kasanız hazır'],

  // Unlocking
  'Your vault is locked': ['گاوصندوق شما قفل است', 'Kasanız kilitli'],
  'Only your master password opens it.': ['فقط رمز اصلی شما بازش می‌کند.', 'Onu yalnızca ana şifreniz açar.'],
  'Nobody else can, not even Ririda.': ['هیچ‌کس دیگر نمی‌تواند، حتی ریریدا.', 'Başka kimse açamaz, Ririda bile.'],
  Unlock: ['بازکردن', 'Kilidi aç'],
  'I forgot my master password': ['رمز اصلی را فراموش کرده‌ام', 'Ana şifremi unuttum'],

  // The recovery key
  'Save your Vault recovery key': ['کلید بازیابی Vault را ذخیره کنید', 'Kasa kurtarma anahtarınızı kaydedin'],
  'This key, together with workspace-admin approval, restores your Vault data if you forget the master password.': [
    'این کلید همراه با تأیید مدیر ورکاسپیس، داده‌های Vault شما را پس از فراموشی رمز اصلی بازیابی می‌کند.',
    'Ana şifrenizi unutursanız bu anahtar, çalışma alanı yöneticisinin onayıyla birlikte Kasa verilerinizi geri getirir.',
  ],
  'Not copied': ['کپی نشد', 'Kopyalanmadı'],
  'The file was not saved': ['فایل ذخیره نشد', 'Dosya kaydedilmedi'],
  'Ririda Vault recovery key': ['کلید بازیابی Vault ریریدا', 'Ririda Kasa kurtarma anahtarı'],
  'Keep this file private. The key requires workspace-admin approval before it can reset your Vault master password.': [
    'این فایل را خصوصی نگه دارید. برای بازنشانی رمز اصلی Vault، علاوه بر این کلید به تأیید مدیر ورکاسپیس نیاز است.',
    'Bu dosyayı gizli tutun. Anahtarın Kasa ana şifrenizi sıfırlayabilmesi için çalışma alanı yöneticisinin onayı gerekir.',
  ],
  'Ririda does not store a readable copy. Keep it somewhere safe outside this account.': [
    'ریریدا این کلید را به‌صورت قابل خواندن ذخیره نمی‌کند. آن را در مکانی امن و خارج از این حساب نگه دارید.',
    'Ririda okunabilir bir kopya saklamaz. Onu bu hesabın dışında güvenli bir yerde tutun.',
  ],
  'I saved this key somewhere safe': ['کلید را در مکانی امن ذخیره کردم', 'Bu anahtarı güvenli bir yere kaydettim'],
  'To verify, enter the final 8 characters of the key': [
    'برای تأیید، ۸ نویسه پایانی کلید را وارد کنید',
    'Doğrulamak için anahtarın son 8 karakterini girin',
  ],
  'They are underlined above.': ['بالا زیرشان خط کشیده شده است.', 'Yukarıda altları çizilidir.'],
  'These are not its final 8 characters.': ['این‌ها ۸ نویسهٔ پایانی آن نیستند.', 'Bunlar onun son 8 karakteri değil.'],
  'Continue to Vault': ['ادامه به Vault', 'Kasaya devam et'],
  'Confirm it next time': ['دفعهٔ بعد تأیید می‌کنم', 'Sonraki sefer onaylarım'],

  // Recovering
  'Recover your vault': ['بازیابی گاوصندوق', 'Kasanızı kurtarın'],
  'Type or paste the recovery key that you saved when you set up the vault.': [
    'کلید بازیابی را که هنگام راه‌اندازی گاوصندوق ذخیره کردید بنویسید یا بچسبانید.',
    'Kasayı kurarken kaydettiğiniz kurtarma anahtarını yazın ya da yapıştırın.',
  ],
  'Recovery key': ['کلید بازیابی', 'Kurtarma anahtarı'],
  'Your recovery key is right. Now an administrator of your workspace has to approve. They can not open anything by that.':
    [
      'کلید بازیابی شما درست است. اکنون مدیر ورکاسپیس باید تأیید کند. او با این کار چیزی را نمی‌تواند باز کند.',
      'Kurtarma anahtarınız doğru. Şimdi çalışma alanınızın bir yöneticisi onaylamalı. Bununla hiçbir şeyi açamaz.',
    ],
  'Ask for approval': ['درخواست تأیید', 'Onay iste'],
  'The administrators know that you wait for them. They approve in the list of people, in the menu beside your name. If you are the only one, you can do so yourself.':
    [
      'مدیران می‌دانند که منتظرشان هستید. آن‌ها در فهرست افراد، از منوی کنار نام شما تأیید می‌کنند. اگر تنها مدیر هستید، خودتان می‌توانید این کار را بکنید.',
      'Yöneticiler onları beklediğinizi biliyor. Kişiler listesinde, adınızın yanındaki menüden onaylarlar. Tek yönetici sizseniz bunu kendiniz yapabilirsiniz.',
    ],
  'You can close this page meanwhile. Come back with your recovery key.': [
    'در این میان می‌توانید این صفحه را ببندید. با کلید بازیابی خود برگردید.',
    'Bu arada bu sayfayı kapatabilirsiniz. Kurtarma anahtarınızla geri gelin.',
  ],
  'Look again': ['بررسی دوباره', 'Yeniden bak'],
  'Nobody has approved yet.': ['هنوز کسی تأیید نکرده است.', 'Henüz kimse onaylamadı.'],
  'Choose a new master password. Everything in your vault stays readable.': [
    'رمز اصلی تازه‌ای انتخاب کنید. همهٔ چیزهای گاوصندوق خواندنی می‌مانند.',
    'Yeni bir ana şifre seçin. Kasanızdaki her şey okunabilir kalır.',
  ],
  'Restore vault': ['بازیابی گاوصندوق', 'Kasayı geri getir'],
  'Vault restored without data loss': [
    'Vault بدون از دست رفتن داده بازیابی شد',
    'Kasa veri kaybı olmadan geri getirildi',
  ],
  'The recovery request was cancelled.': ['درخواست بازیابی لغو شده است.', 'Kurtarma isteği iptal edildi.'],
  'The recovery request expired.': ['درخواست بازیابی منقضی شده است.', 'Kurtarma isteğinin süresi doldu.'],
  'The recovery request was already completed.': [
    'این درخواست بازیابی قبلاً تکمیل شده است.',
    'Kurtarma isteği zaten tamamlandı.',
  ],
  'The recovery request is unavailable.': ['وضعیت درخواست بازیابی در دسترس نیست.', 'Kurtarma isteğine ulaşılamıyor.'],
  'The recovery request cannot continue.': ['درخواست بازیابی قابل ادامه نیست.', 'Kurtarma isteği devam edemez.'],

  // As a widget of the simple home
  'Your vault is open': ['گاوصندوق شما باز است', 'Kasanız açık'],
})
