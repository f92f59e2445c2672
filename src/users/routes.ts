import type { RouteRecordRaw } from 'vue-router'
import { unbuilt } from '@/components/unbuilt'

export const framedRoutes: RouteRecordRaw[] = [
  unbuilt('Profile', '/view-profile', 'view-profile'),
  unbuilt('Edit Profile', '/edit-profile'),
  unbuilt('Edit User Profile', '/edit-user-profile', 'edituserProfile'),
  unbuilt('Users', '/users', 'users'),
  unbuilt('View user', '/viewUser', 'viewUser'),
  unbuilt('Register User', '/register', 'register'),
  unbuilt('Add Permission', '/addpermission', 'addpermission'),
  unbuilt('View Permission', '/viewpermission', 'viewpermission'),
  unbuilt('Update Permission', '/updatepermission', 'updatepermission'),
  unbuilt('Add Role', '/addrole', 'addrole'),
  unbuilt('Update Role', '/updaterole', 'updaterole'),
  unbuilt('View Role', '/viewrole', 'viewrole'),
  unbuilt('Roles', '/roles', 'roles'),
  unbuilt('Permissions', '/permissions', 'permissions'),
  unbuilt('User List', '/userslist', 'userslist'),
]
