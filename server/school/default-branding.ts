/*
 * Holds the two brandings from which a school without one of its own starts; completeSiteConfig
 * picks one by the school's products. Both are built from the same two sets of details and the
 * same flags, so that they differ only in type, in the place of the pictures and in the theme. The
 * shared objects are not copied, so a change made in place to one branding would show in the
 * other.
 */
import type { BrandDetails, CustomerBranding } from '@records/school/site-config'

const none: BrandDetails = { icon: '', title: '', favicon: '', large_logo: '', small_logo: '' }
/**
 * Stands under the one key that is true in type: lexmoor in productBranding, whiteLabel in
 * whiteLabelBranding.
 */
const pictures: BrandDetails = {
  icon: 'lmicon.svg',
  title: 'Powered by',
  favicon: 'favicon.ico',
  large_logo: 'lx_logo.png',
  small_logo: 'lmicon.svg',
}

/** How a school looks that has chosen nothing yet. */
export const productBranding: CustomerBranding = {
  flags: {},
  type: { coBranded: false, whiteLabel: false, lexmoor: true },
  details: { coBranded: none, whiteLabel: none, lexmoor: pictures },
  backgroundImage: 'lx_background.jpg',
  theme: {
    bgcolor: '#15749E',
    mainmenu: 'linear-gradient(180deg,#00426a 0,#2f266a 73%,#2f266a)',
    q_toolbar: '#0C3A52',
    productbox: '#FFFFFF',
    productbox_i: '#DDDDDD',
    productbox_sub_label: '#CCCCCC',
    mainmenu_icon: 'linear-gradient(to left, #99ffbb 0%,#27aae1 34%)',
    profilebox_title: '#FFFFFF',
    profilebox_sub_title: '#BDBDBD',
    profilebox_schoolname: '#FAEF20',
  },
}

/** The same for schools whose product goes by their own name. */
export const whiteLabelBranding: CustomerBranding = {
  flags: {},
  type: { coBranded: false, whiteLabel: true, lexmoor: false },
  details: { coBranded: none, whiteLabel: pictures, lexmoor: none },
  backgroundImage: 'lx_background.jpg',
  theme: {
    bgcolor: '#DBD4AD',
    mainmenu: '#0091EA',
    q_toolbar: '#e32020',
    productbox: '#000000',
    productbox_i: '#DDDDDD',
    productbox_sub_label: '#424242',
    mainmenu_icon: productBranding.theme.mainmenu_icon,
    profilebox_title: 'red',
    profilebox_sub_title: 'rgba(0,0,0,.4)',
    profilebox_schoolname: '#000000',
  },
}
