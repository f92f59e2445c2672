/*
 * Gathers the addresses of the user pages into one typed list, with the role and permission routes
 * spread in first. The pages stay behind `import()` functions, so building the list loads none of
 * them.
 */
import type { RouteRecordRaw } from 'vue-router'
import { screen } from '@/store/screens'
import { roleRoutes } from './roles/routes'

export const framedRoutes: RouteRecordRaw[] = [
  ...roleRoutes,
  screen('User List', '/userslist', () => import('./list/UsersList.vue')),
  screen('Users', '/users', () => import('./list/Users.vue')),
  screen('View user', '/viewUser', () => import('./view/ViewUser.vue')),
  screen('Profile', '/view-profile', () => import('./view/ViewProfile.vue')),
  screen('Register User', '/register', () => import('./form/Register.vue')),
  screen('Edit User Profile', '/edit-user-profile', () => import('./form/EditUserProfile.vue'), 'edituserProfile'),
  screen('Edit Profile', '/edit-profile', () => import('./form/EditProfile.vue')),
]
