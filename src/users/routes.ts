import type { RouteRecordRaw } from 'vue-router'
import { unbuilt } from '@/components/unbuilt'
import { roleRoutes } from './roles/routes'

export const framedRoutes: RouteRecordRaw[] = [
  ...roleRoutes,
  unbuilt('Profile', '/view-profile', 'view-profile'),
  unbuilt('Edit Profile', '/edit-profile'),
  unbuilt('Edit User Profile', '/edit-user-profile', 'edituserProfile'),
  unbuilt('Users', '/users', 'users'),
  unbuilt('View user', '/viewUser', 'viewUser'),
  unbuilt('Register User', '/register', 'register'),
  unbuilt('User List', '/userslist', 'userslist'),
]
