/**
 * Holds the words from which the Hindi and Sanskrit vocabularies are built, each as one tuple of
 * the same meaning in three languages. `translatedInto` walks the categories and their words in
 * the order written here and makes one entry of each word, so this is also the order of the
 * entries and labels. It reads the tuples by position: 0 is the English explanation, 1 the Hindi
 * word, which also explains the Sanskrit one, and 2 the Sanskrit word. Two swapped strings would
 * still satisfy the type, but put a word into the wrong language.
 */
export type Translation = [english: string, hindi: string, sanskrit: string]

/**
 * Both languages take the key of a word as the content of its picture. The picture's file name is
 * computed from the language and that key, so renaming a key also changes the file name.
 */
interface Category {
  /**
   * Becomes the label of each entry, as "animals (पशु)" in Hindi and "animals (पशवः)" in Sanskrit.
   * Labels are gathered in a set, so two categories named alike would merge into one.
   */
  name: Translation
  pos: string
  /** By the name of the drawing from which the picture is made. */
  words: Record<string, Translation>
}

/** What the Hindi and the Sanskrit vocabulary hold, in the alphabetical order of the categories. */
export const TRANSLATED_WORDS: Category[] = [
  {
    name: ['animals', 'पशु', 'पशवः'],
    pos: 'noun',
    words: {
      cow: ['cow', 'गाय', 'धेनुः'],
      horse: ['horse', 'घोड़ा', 'अश्वः'],
      elephant: ['elephant', 'हाथी', 'गजः'],
      lion: ['lion', 'शेर', 'सिंहः'],
      monkey: ['monkey', 'बंदर', 'वानरः'],
    },
  },
  {
    name: ['birds', 'पक्षी', 'पक्षिणः'],
    pos: 'noun',
    words: {
      peacock: ['peacock', 'मोर', 'मयूरः'],
      parrot: ['parrot', 'तोता', 'शुकः'],
      owl: ['owl', 'उल्लू', 'उलूकः'],
      swan: ['swan', 'हंस', 'हंसः'],
      rooster: ['rooster', 'मुर्गा', 'कुक्कुटः'],
    },
  },
  {
    name: ['body', 'शरीर', 'शरीरम्'],
    pos: 'noun',
    words: {
      eye: ['eye', 'आँख', 'नेत्रम्'],
      ear: ['ear', 'कान', 'कर्णः'],
      nose: ['nose', 'नाक', 'नासिका'],
      'raised-hand': ['hand', 'हाथ', 'हस्तः'],
      foot: ['foot', 'पैर', 'पादः'],
    },
  },
  {
    name: ['colours', 'रंग', 'वर्णाः'],
    pos: 'adjective',
    words: {
      'red-circle': ['red', 'लाल', 'रक्तः'],
      'green-circle': ['green', 'हरा', 'हरितः'],
      'blue-circle': ['blue', 'नीला', 'नीलः'],
      'yellow-circle': ['yellow', 'पीला', 'पीतः'],
      'black-circle': ['black', 'काला', 'कृष्णः'],
    },
  },
  {
    name: ['fruits', 'फल', 'फलानि'],
    pos: 'noun',
    words: {
      mango: ['mango', 'आम', 'आम्रम्'],
      banana: ['banana', 'केला', 'कदलीफलम्'],
      grapes: ['grape', 'अंगूर', 'द्राक्षा'],
      coconut: ['coconut', 'नारियल', 'नारिकेलम्'],
      'red-apple': ['apple', 'सेब', 'सेवफलम्'],
    },
  },
  {
    name: ['home', 'घर', 'गृहम्'],
    pos: 'noun',
    words: {
      door: ['door', 'दरवाज़ा', 'द्वारम्'],
      chair: ['chair', 'कुर्सी', 'आसन्दः'],
      key: ['key', 'चाबी', 'कुञ्चिका'],
      mirror: ['mirror', 'आईना', 'दर्पणः'],
      'diya-lamp': ['lamp', 'दीया', 'दीपः'],
    },
  },
  {
    name: ['nature', 'प्रकृति', 'प्रकृतिः'],
    pos: 'noun',
    words: {
      sun: ['sun', 'सूरज', 'सूर्यः'],
      'crescent-moon': ['moon', 'चाँद', 'चन्द्रः'],
      'deciduous-tree': ['tree', 'पेड़', 'वृक्षः'],
      mountain: ['mountain', 'पहाड़', 'पर्वतः'],
      cloud: ['cloud', 'बादल', 'मेघः'],
    },
  },
  {
    name: ['numbers', 'संख्याएँ', 'सङ्ख्याः'],
    pos: 'adjective',
    words: {
      'keycap-1': ['one', 'एक', 'एकम्'],
      'keycap-2': ['two', 'दो', 'द्वे'],
      'keycap-3': ['three', 'तीन', 'त्रीणि'],
      'keycap-4': ['four', 'चार', 'चत्वारि'],
      'keycap-5': ['five', 'पाँच', 'पञ्च'],
    },
  },
  {
    name: ['school', 'विद्यालय', 'विद्यालयः'],
    pos: 'noun',
    words: {
      'closed-book': ['book', 'किताब', 'पुस्तकम्'],
      pen: ['pen', 'कलम', 'लेखनी'],
      'man-teacher': ['teacher', 'शिक्षक', 'शिक्षकः'],
      backpack: ['bag', 'बस्ता', 'स्यूतः'],
      bell: ['bell', 'घंटी', 'घण्टा'],
    },
  },
]
